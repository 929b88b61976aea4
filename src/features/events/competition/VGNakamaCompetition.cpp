/*
 * Keeps the points of the player and his den in step with the server during a competition event.
 * RegisterCompetitionAsync ties the event to a den, registers it and fetches the leaderboard.
 * Later SubmitTotal and AskForWish write the player's own record through Submit, which merges the
 * server's answer into the cached leaderboard, while HearScore merges the points of others from
 * the chat. The event's save record and the cached leaderboard are the shared state. Either may
 * change during a co_await, so they are looked up again after it.
 */
#include "features/events/competition/VGNakamaCompetition.h"

#include "board/grid/Board.h"
#include "data/time/VGDate.h"
#include "features/events/EventAnalytics.h"
#include "features/events/VGEventManager.h"
#include "features/events/well/VGEventWishingWell.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/VGNakamaGroupService.h"

namespace game {

namespace Api = VGNakamaCompetitionApi;
using Competition = VGNakamaCompetition;
using Dens = VGNakamaGroupService;
using Events = VGEventManager;
using engine::Task;
using enum RpcResponseCode;

// Others' points come through the den's chat, their first ones too.
static void HearScore(const ChatMessage& message) {
    using enum Api::NotificationCode;
    if ((message.type != int(CompetitionScore) && message.type != int(CompetitionJoin)) || !message.score)
        return;
    const auto known = Competition::TryGetCachedLeaderboard(Competition::CurrentLeaderboardId());
    const EventPtr event = Events::GetCurrentMainEvent();
    if (!known || message.score->EventId != event->EventId()) return;
    const LeaderboardRecord* record = known->TryGetRecord(message.score->OwnerId);
    // A known record is copied whole so that its other fields survive; an unknown owner starts
    // with a fresh one. The message carries a total, which replaces the score, so hearing it twice
    // does no harm.
    LeaderboardRecord changed = record ? *record : LeaderboardRecord{.OwnerId = message.score->OwnerId};
    changed.Score = message.score->Total;
    // The change is made on a copy that goes to Keep, so whoever still holds the cached pointer
    // does not see the board change under him.
    Leaderboard leaderboard = *known;
    leaderboard.UpdateRecord(changed);
    Competition::Keep(leaderboard, event->GetEventType());
}
static bool IsOfLiveEvent(const ChatMessage& message) {
    const EventPtr event = Events::GetCurrentMainEvent();
    return event && event->GetEventState() == EventState::Live && message.score &&
           message.score->EventId == event->EventId();
}
// The lambda runs once while statics are set up and connects the chat to the event; the bool only
// gives it a reason to run.
static const bool s_chatTellsScores = [] {
    VGDensChat::Event_ReceivedMessage += HearScore;
    VGDensChat::IsOfLiveEvent = IsOfLiveEvent;
    VGDensChat::NameOfEvent = [] {
        const EventPtr event = Events::GetCurrentEvent();
        return event ? event->EventName() : std::string();
    };
    return true;
}();

std::string Competition::CurrentLeaderboardId() {
    const EventPtr event = Events::GetCurrentMainEvent();
    if (!event || !event->HasCompetition()) return "";
    // Copied because the event id is filled in here and the event's own config must stay as it is.
    Config competition = *event->Custom().competition;
    competition.EventId = event->EventId();
    return LeaderboardIdOf(competition);
}
std::int64_t Competition::MyGroupScore() {
    const LeaderboardPtr leaderboard = TryGetCachedLeaderboard(CurrentLeaderboardId());
    return leaderboard ? leaderboard->Total() : 0;
}

// --- Taking part ---

// The points of an event belong to one den. Who has none yet brings them into this one.
static bool TryBelongTo(const std::string& den, const VGEventDefinition& event) {
    SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    if (!record || record->m_denEventGroupId == den) return true;
    const Competition::Config& competition = *event.Custom().competition;
    // Under the restricted rule the den may change until the event is live. Otherwise it may
    // change while progress is below the threshold: with a threshold of 100, a player with 40
    // points takes them along, one with 100 does not.
    const bool mayChange = competition.RestrictedJoinRule
                               ? event.GetEventState() < EventState::Live
                               : record->m_eventProgress < competition.UnlockRewardsThreshold;
    // Points already bound to another den stay there. The restricted rule then refuses the player;
    // without it he is let in, but m_denEventGroupId keeps the old den, and Submit checks that id.
    // A record without a den is bound even when it is too late to change.
    if (!mayChange && !record->m_denEventGroupId.empty()) return !competition.RestrictedJoinRule;
    record->m_denEventGroupId = den;
    return true;
}

// What the server must know to grant wishes.
struct GoalConfigMetadata {
    std::string id;
    int action = 0, duration = 0, minHealed = 0, maxHealed = 0;
    std::int64_t minPoints = 0, maxPoints = 0;
    int weight = 0;
    FIELDS_NAMED(GoalConfigMetadata, (id, "id"), (action, "a"), (duration, "t"), (minHealed, "m"),
                 (maxHealed, "x"), (minPoints, "n"), (maxPoints, "y"), (weight, "w"))
};
struct WellMetadata {
    std::vector<GoalConfigMetadata> goals;
    int costInGems = 0;
    std::string coin;
    int costInCoins = 0;
    FIELDS_NAMED(WellMetadata, (goals, "g"), (costInGems, "wcg"), (coin, "wci"), (costInCoins, "wcc"))
};
static std::string MetadataOf(const VGEventWishingWell::Config& well) {
    // Values are matched to the fields by position, here and in the loop, so the order must follow
    // the structs. Two swapped ints would still compile.
    WellMetadata metadata{{}, well.WishCostGems, well.WishCostItemId, well.WishCostItemCount};
    for (const VGEventWishingWell::GoalConfig& goal : well.Goals)
        metadata.goals.push_back({goal.GoalId, int(goal.ActionType), goal.Duration, goal.MinHealedLand,
                                  goal.MaxHealedLand, goal.MinEventPoints, goal.MaxEventPoints, goal.Weight});
    return engine::JsonText(engine::ToJson(metadata));
}

// The server may have granted a wish and the game have ended before it heard of it.
static void AdoptWish(const LeaderboardRecord& mine) {
    const Api::LeaderboardRecordMetadata told = mine.GetEventScoreMetadata();
    SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    const std::string goal = told.WishingWellGoalId.value_or("");
    const std::int64_t end = told.WishingWellGoalEndTimestamp;
    constexpr std::int64_t k_sameWish = 60; // seconds by which the clocks may differ
    // The goal must be equal and the ends less than 60 seconds apart. If 1000 is saved, 1050 is
    // the same wish and 1060 is a new one.
    const bool isKnown = record && record->m_denEventCustomString == goal &&
                         std::abs(record->m_denEventCustomLong - end) < k_sameWish;
    // A wish whose end has passed by server time is not begun again.
    if (record && !isKnown && end > VGDate::ServerUtcNow().UnixSeconds())
        VGEventWishingWell::Begin(*record, goal, end);
}

Task<RpcResponseCode> Competition::RegisterCompetitionAsync() {
    const EventPtr event = Events::GetCurrentMainEvent();
    if (!event || !event->HasCompetition()) co_return Success;
    const bool isReady = co_await KnowsDen();
    if (!isReady) co_return NotAuthenticated;
    const Dens::Group* den = Dens::MyGroup();
    // The event may have changed while waiting for the den. TryBelongTo stands last because it
    // writes to the save record, which must not happen when an earlier check fails.
    if (event != Events::GetCurrentMainEvent() || !den || !TryBelongTo(den->Id, *event))
        co_return PermissionDenied;
    Config request = *event->Custom().competition;
    request.EventId = event->EventId();
    request.EventType = int(event->GetEventType());
    request.GroupId = den->Id;
    if (event->HasWishingWell()) request.EventJson = MetadataOf(*event->Custom().wishingWell);
    const auto registered = co_await Api::RegisterCompetitionAsync(Dens::Session(), request);
    if (registered.ResponseCode != Success) co_return registered.ResponseCode;
    // The id comes from the request and not from CurrentLeaderboardId, which could name another
    // event by now. If this fetch brings no leaderboard, the result is still Success; only the
    // player's saved state is left alone.
    const Answer listed = co_await FetchLeaderboardAsync(LeaderboardIdOf(request), event->GetEventType());
    const LeaderboardRecord* mine =
        listed.leaderboard ? listed.leaderboard->TryGetRecord(VGDenUtils::GetMyUserId()) : nullptr;
    // Looked up only now, since a pointer taken before the waits might no longer be valid.
    SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    if (mine && record && event == Events::GetCurrentMainEvent()) {
        // Already on the board, so Submit must not announce him as joining again.
        record->m_didJoinCompetition = true;
        Events::RaiseScoreTo(mine->Score);
        AdoptWish(*mine);
    }
    co_return Success;
}

// --- Points and wishes ---

// A total: the server takes it only if it is higher than what it has. Payments for wishes say so.
static Task<bool> Submit(int points, Api::LeaderboardRecordMetadata metadata) {
    const EventPtr event = Events::GetCurrentMainEvent();
    SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    const std::string id = Competition::CurrentLeaderboardId();
    // Points are sent only while the player is in the den they are bound to; otherwise the answer
    // is false and nothing is written.
    if (!record || id.empty() || !Dens::IsMyGroup(record->m_denEventGroupId)) co_return false;
    const Board* board = Board::Instance();
    metadata.GroupId = record->m_denEventGroupId;
    metadata.HealedLandCount = board ? board->GetHealedCellCount() : 0;
    const auto written = co_await VGNakamaTournamentApi::WriteTournamentRecordAsync(
        Dens::Session(), id, points, record->m_denEventSubscore, engine::JsonText(engine::ToJson(metadata)));
    if (written.ResponseCode != Success) co_return false;
    record = Events::GetEventSaveDataForCurrentEvent();
    // The server has taken the points, so the answer is true even if the event has changed. Its
    // record must then not be merged into the state of another event.
    if (event != Events::GetCurrentMainEvent() || !record) co_return true;

    const LeaderboardRecord mine = LeaderboardRecord::FromNakama(written.Data);
    const auto known = Competition::TryGetCachedLeaderboard(id);
    Leaderboard leaderboard = known ? *known : Leaderboard(id);
    const LeaderboardRecord* before = leaderboard.TryGetRecord(mine.OwnerId);
    // Taken before UpdateRecord, which replaces the record that the pointer refers to.
    const std::int64_t scoreBefore = before ? before->Score : 0;
    leaderboard.UpdateRecord(mine);
    Competition::Keep(leaderboard, event->GetEventType());
    // Without a cached board, the one just kept holds only the player's record, so the whole one
    // is fetched in the background.
    if (!known) Competition::FetchLeaderboardAsync(id, event->GetEventType()).Forget(); // the others' points
    AdoptWish(mine);

    const Competition::Config& competition = *event->Custom().competition;
    // The exchange runs only once the threshold is reached, and it sets the flag as it reads it,
    // so later submissions do not announce the join again.
    if (mine.Score >= competition.UnlockLeaderboardsThreshold &&
        !std::exchange(record->m_didJoinCompetition, true)) {
        Competition::Event_JoinCompetition();
        EventAnalytics::SendLeaderboard(event->EventId(), "join", mine.Rank,
                                        int(leaderboard.GetAllRecords().Size()));
    }
    const std::int64_t forPrizes = competition.UnlockRewardsThreshold;
    // Raised on the step across the threshold. With 500 needed, going from 480 to 520 raises it,
    // going from 520 to 560 does not.
    if (scoreBefore < forPrizes && mine.Score >= forPrizes) Competition::Event_UnlockRewards();
    co_return true;
}
static void Tell(const Task<bool>& submission, Competition::Heard answer) {
    const engine::Promise<bool> heard = submission;
    // A rejected promise has no value to read, so it is checked first and counts as not heard.
    heard.OnSettled([heard, answer = std::move(answer)] { answer(!heard.IsRejected() && heard.Value()); });
}

// The first record takes over the wish that this game has granted.
static Task<bool> SubmitPoints(int points) {
    Api::LeaderboardRecordMetadata metadata;
    if (const SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent()) {
        metadata.WishingWellGoalId = record->m_denEventCustomString;
        metadata.WishingWellGoalEndTimestamp = record->m_denEventCustomLong;
    }
    return Submit(points, std::move(metadata));
}
void Competition::SubmitTotal(int points, Heard answer) {
    Tell(SubmitPoints(points), std::move(answer));
}

static Task<bool> SubmitWish() {
    const SaveData_Event* record = Events::GetEventSaveDataForCurrentEvent();
    if (!record) co_return false;
    const auto known = Competition::TryGetCachedLeaderboard(Competition::CurrentLeaderboardId());
    if (!known ||
        !known->TryGetRecord(VGDenUtils::GetMyUserId())) { // else he would get one there without his points
        const bool hasRecord = co_await SubmitPoints(record->m_eventProgress);
        if (!hasRecord) co_return false;
    }
    record = Events::GetEventSaveDataForCurrentEvent();
    // The wait may have changed what is owed. If nothing is owed any more, the answer is true
    // although no payment was sent.
    if (!record || !VGEventWishingWell::IsWishOwed()) co_return true;
    const VGEventWishingWell::Payment owed = VGEventWishingWell::Owed(*record);
    Api::LeaderboardRecordMetadata payment;
    payment.WishingWellChooseGoalId = owed.chosenGoal;
    // A chosen goal and coins exclude each other in one payment; the goal goes first.
    payment.WishingWellItemsPaid = owed.chosenGoal.empty() ? owed.coins : 0;
    // Zero points cannot lower the score, since the server keeps the higher total. Only the
    // metadata matters here.
    const bool isHeard = co_await Submit(0, std::move(payment));
    co_return isHeard;
}
void Competition::AskForWish(Heard answer) {
    Tell(SubmitWish(), std::move(answer));
}

} // namespace game
