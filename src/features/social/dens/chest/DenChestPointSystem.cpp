/*
 * Counts the points that new dragons bring and tells the server of them. A dragon raises
 * m_pointsToTell; the amount that went into a save becomes s_storedPoints once Saved is raised,
 * and TellPoints has those submitted. The total that comes back goes through Settle, which takes
 * what was heard off the waiting points and keeps the total in m_pointsTold. These two make up the
 * player's own score, while the others' points come from the leaderboard and the den's chat. A
 * change of den, event or loaded game starts the count again from zero or from the file.
 */
#include "features/social/dens/chest/DenChestPointSystem.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Time.h"
#include "features/social/dens/DenCompetition.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestAnalytics.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/dens/chest/OldDenChest.h"
#include "framework/events/SystemEventManager.h"
#include "framework/infra/VGUtils.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/SaveEvents.h"
#include "texts/Localization.h"

#include <algorithm>
#include <cmath>

namespace game {

using Points = DenChestPointSystem;
using ChestConfig = DenChestConfigManager;
using Dens = VGNakamaGroupService;

static SaveData_DenChest& s_saved = DenChestState::Saved;
static std::map<std::string, std::int64_t> s_othersPoints; // by user

// --- Who has how many ---

std::int64_t Points::GetMyChestScore() {
    // A negative m_pointsTold means that there is no total to compare with. It counts as 0 here:
    // -1 told and 30 waiting give 30.
    return std::max<std::int64_t>(s_saved.m_pointsTold, 0) + s_saved.m_pointsToTell;
}
std::map<std::string, std::int64_t> Points::GetMemberScores() {
    std::map<std::string, std::int64_t> all = s_othersPoints;
    all[VGDenUtils::GetMyUserId()] = GetMyChestScore();
    return all;
}
std::int64_t Points::GetChestScoreTotal() {
    std::int64_t total = GetMyChestScore();
    for (const auto& [user, points] : s_othersPoints) total += points;
    return total;
}
bool Points::DidUserPassEligibility() {
    return GetMyChestScore() >= ChestConfig::GetEligibilityThreshold();
}

// The message carries a total and not a gain, so it replaces the old number and hearing it twice
// does no harm. The player's own is left out, because GetMyChestScore counts it with the points
// that still wait.
static void HearDenChestScore(const ChatMessage& message) {
    if (message.type == int(VGNakamaCompetitionApi::NotificationCode::CompetitionScore_DenChest) &&
        message.score && message.score->EventId == s_saved.m_eventId &&
        message.score->OwnerId != VGDenUtils::GetMyUserId())
        s_othersPoints[message.score->OwnerId] = message.score->Total;
}
static const bool s_chatTellsChestScores = (VGDensChat::Event_ReceivedMessage += HearDenChestScore, true);

// --- What a dragon brings ---

static bool BringsPoints(const DrawnObject& dragon) {
    // A dragon that comes out of a save has brought its points before; one from instance loot
    // counts although it was loaded.
    const bool isNew = !dragon.LoadedFromSave || dragon.DroppedFromInstanceLoot;
    return isNew && dragon.IsAMonster() && dragon.HasCategory(CategoryID::Dragons) &&
           Game::InHomeCampArea() && DenChestEventManager::IsDenChestEventOnGoing() && Dens::MyGroup() &&
           !VGDenUtils::IsPlayerInLeaveBlockerState();
}
// Rounded up, so that any positive power brings at least a point: with a factor of 10, a power of
// 25 gives 3 and a power of 1 gives 1. It needs a config, which BringsPoints has made sure of.
static int PointsOf(int dragonPower) {
    const float factor = ChestConfig::GetCurrentEventData()->DragonPowerDivideFactor;
    if (factor > 0) return std::max(int(std::ceil(float(dragonPower) / factor)), 0);
    ErrorReporting::RecordException("Den chest",
                                    "Its dragon power can't be divided by " + std::to_string(factor));
    return 0;
}

static void ShowChestText(const std::string& text, const char* look, const DrawnObject& dragon) {
    FloatingText::Create(text, look, FloatingText::PlaceOver(dragon), {.rise = 0.8f, .lifetime = 2.5f});
}

// The player is in it now, and with this den.
static void MarkProgress() {
    if (DenChestState::FirstDenId.empty()) DenChestState::FirstDenId = Dens::MyGroup()->Id;
    if (!Points::DidUserPassEligibility()) return;
    if (DenChestState::ExpectedEndId.empty()) // else he still waits for an earlier one
        DenChestState::ExpectedEndId = ChestConfig::GetCurrentEventData()->DenChestEventID;
    // The former value comes back, so the news goes out when he first passes the threshold and not
    // with each dragon after it. OnConfigLoaded resets the flag for a new event or user.
    if (std::exchange(DenChestState::IsEligible, true)) return;
    DenChestAnalytics::SendFunnel(DenChestFunnelEventType::Eligible, 1);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DenChestOnBecomeEligible);
}

// Before anything can be saved: the dragon and its points are stored together.
static void OnDragonCreated(DrawnObject* dragon) {
    if (!BringsPoints(*dragon)) return;
    const int points = PointsOf(dragon->Definition->DragonPower);
    if (points == 0) return;
    // Both must hold: in a full den, a player below the threshold still gathers, since he needs
    // his own points to win.
    if (DenChestEventManager::DidDenCompleteEvent() && Points::DidUserPassEligibility()) {
        constexpr int k_enough = 5;
        if (s_saved.m_timesToldFull >= k_enough) return;
        ++s_saved.m_timesToldFull;
        return ShowChestText(Localization::Translate("Script/Den_Chest_MaxPoints"),
                             "FloatingTextPro_Dens_MaxLevelReached", *dragon);
    }
    // Added before MarkProgress, whose check of the threshold must already count them: 95 and 10
    // more pass a threshold of 100 with this very dragon.
    s_saved.m_pointsToTell += points;
    MarkProgress();
    // The points count either way; without a connection he is told to reconnect for them.
    if (VGUtils::HasInternetConnection())
        ShowChestText("+" + std::to_string(points), "FloatingTextPro_Dens_CollectPoints", *dragon);
    else
        ShowChestText(Localization::Translate("Script/Den_Chest_RecconectForPoints"),
                      "FloatingTextPro_Dens_ReconnectPoints", *dragon);
    DenChestAnalytics::SendProgress(points, *dragon);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DenChestOnChestProgress,
                                              engine::Ref<DrawnObject>(dragon));
}
void Points::Init() {
    DrawnObject::OnObjectSpawn += OnDragonCreated;
}

// --- Telling the server ---

// Only points that are stored with their dragon are told: a game that is killed before forgets both.
static int s_exportedPoints = 0, s_storedPoints = 0;
// Set by an export and cleared by a load, so a Saved that comes before this game was written out
// leaves the old den chest's data alone.
static bool s_isExported = false;
static bool s_isHeardKnown = false; // whether the points that were told last were heard
static int s_gameNumber = 0;        // grows when another game is loaded: an answer is for the one that asked
// The first function gives the state to the save and notes how many waiting points are in it. The
// second takes over a loaded game, which may belong to another player, so nothing of the one
// before may stay.
static const PlayerFile s_denChestFile(
    +[] {
        s_exportedPoints = s_saved.m_pointsToTell;
        s_isExported = true;
        return s_saved;
    },
    +[](const SaveData_DenChest& saved) {
        constexpr int k_most = 1'000'000; // a damaged number brings no more
        s_saved = saved;
        s_saved.m_pointsToTell = std::clamp(saved.m_pointsToTell, 0, k_most);
        s_isExported = s_isHeardKnown = false;
        // What comes out of the file is stored already and may be told without another save.
        s_storedPoints = s_saved.m_pointsToTell;
        s_othersPoints.clear();
        ++s_gameNumber;
        ChestConfig::BeginAnew();
        // Without an event id, the save holds nothing of this chest yet. It comes last, as it
        // works on the s_saved that was filled above.
        if (saved.m_eventId.empty()) OldDenChest::TakeOver(s_saved);
    });
static const bool s_pointsAreStored = (
    SaveEvents::Saved +=
    [](bool) {
        // The number noted at the export counts, not the present one: if 30 went into the save and
        // 10 more were won before this call, 30 are stored.
        s_storedPoints = s_exportedPoints;
        if (s_isExported) OldDenChest::Forget();
    },
    true);

// What the server has beyond what it had is what it has heard. So an answer that got lost costs nothing.
static void Settle(std::int64_t serversPoints, int atLeast = 0) {
    // With 100 told before, 130 on the server now and 50 waiting, 30 were heard: 20 go on waiting
    // and 130 is the new base. Without a base to compare with, atLeast alone counts.
    const bool isComparable = s_saved.m_pointsTold >= 0;
    const std::int64_t heard =
        std::max<std::int64_t>(isComparable ? serversPoints - s_saved.m_pointsTold : 0, atLeast);
    // The clamp keeps the waiting points from falling below 0 when the server's total has grown by
    // more than was waiting.
    const int settled = int(std::clamp<std::int64_t>(heard, 0, s_saved.m_pointsToTell));
    s_saved.m_pointsToTell -= settled;
    s_storedPoints = std::max(s_storedPoints - settled, 0);
    s_saved.m_pointsTold = int(std::min<std::int64_t>(serversPoints, 1'000'000'000));
}

// The list replaces all that was known, so members who have gone drop out. A record without a
// group, or with another one, isn't counted for this den.
static void NoteOthersPoints(const Leaderboard& leaderboard) {
    s_othersPoints.clear();
    for (const auto& [owner, record] : leaderboard.GetAllRecords())
        if (owner != VGDenUtils::GetMyUserId() &&
            Dens::IsMyGroup(record.GetEventScoreMetadata().GroupId.value_or("")))
            s_othersPoints[owner] = record.Score;
}
void Points::OnLeaderboardListed(const Leaderboard& leaderboard) {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnDenChestLeaderboardListed, leaderboard);
    NoteOthersPoints(leaderboard);
    const LeaderboardRecord* mine = leaderboard.TryGetRecord(VGDenUtils::GetMyUserId());
    if (!mine && !leaderboard.IsWhole()) return; // his may be the one that can't be read
    // No record in a whole list means that the server has nothing of his. Then 0 becomes the base
    // and all waiting points stay.
    Settle(mine ? mine->Score : 0);
    s_isHeardKnown = true;
}

// While there was no line to the den's chat, as on a machine that slept, they came unheard.
static engine::Task<> AskForOthersPoints() {
    // A copy, because the config may be replaced or dropped while the answer is awaited.
    const DenChestConfig event = *ChestConfig::GetCurrentEventData();
    const auto answer = co_await DenCompetition::RegisterDenChestEventAsync(event.CustomData.competition,
                                                                            event.DenChestEventID);
    if (answer.leaderboard && s_saved.m_eventId == event.DenChestEventID)
        NoteOthersPoints(*answer.leaderboard);
}
static void OnDenChatIsBack(const std::string& cursor, const ChatMessageHistory&) {
    if (cursor.empty() && ChestConfig::IsConfigLoaded()) AskForOthersPoints().Forget();
}
static const bool s_chestFollowsChat = (VGDensChat::Event_ChatHistoryLoaded += OnDenChatIsBack, true);

static engine::Task<> TellStoredPoints() {
    const DenChestConfig event = *ChestConfig::GetCurrentEventData();
    // Checked after each wait: an answer for another game or event, or after he has left his den,
    // must not settle the points held now. The reference to event lasts as long as the coroutine.
    const auto isStillOn = [&event, game = s_gameNumber] {
        return game == s_gameNumber && s_saved.m_eventId == event.DenChestEventID && Dens::MyGroup();
    };
    // If the last answer got lost, the leaderboard shows whether its points arrived. Settle takes
    // them off first, so they aren't sent a second time.
    if (!s_isHeardKnown) {
        const auto answer = co_await DenCompetition::RegisterDenChestEventAsync(event.CustomData.competition,
                                                                                event.DenChestEventID);
        if (!answer.leaderboard || !isStillOn()) co_return;
        Points::OnLeaderboardListed(*answer.leaderboard);
    }
    // The stored number can be the larger one: if 10 were exported and then settled before Saved
    // was raised, it says 10 while nothing waits.
    const int points = std::min(s_storedPoints, s_saved.m_pointsToTell);
    if (points == 0) co_return;
    // Taken back before the call, so that any way out without an answer makes the next try begin
    // with the leaderboard.
    s_isHeardKnown = false;
    const auto record = co_await DenCompetition::SubmitDenChestScoreAsync(event.CustomData.competition,
                                                                          event.DenChestEventID, points);
    if (!record || !isStillOn()) co_return;
    // An answer proves that these points arrived, even where there was no base to compare with;
    // hence they are the least that is settled.
    Settle(record->Score, points);
    s_isHeardKnown = true;
}

void Points::TellPoints() {
    static std::optional<engine::Promise<>> s_telling;
    static double s_nextTry = 0;
    const double now = engine::Time::RealNow();
    // One telling at a time, or the same points could go out twice. The pause runs from the start
    // of a try, so failed ones follow each other by 5 seconds at least.
    const bool isBusy = (s_telling && !s_telling->IsSettled()) || now < s_nextTry;
    if (isBusy || std::min(s_storedPoints, s_saved.m_pointsToTell) == 0 || !ChestConfig::IsConfigLoaded() ||
        !Dens::MyGroup())
        return;
    constexpr double k_pause = 5;
    s_nextTry = now + k_pause;
    s_telling = TellStoredPoints();
}

// Waiting points are dropped as well: they were won for the event or den that is over for him and
// mustn't count for the next.
void Points::Forget() {
    s_othersPoints.clear();
    s_saved.m_pointsToTell = s_saved.m_pointsTold = s_storedPoints = 0;
    s_isHeardKnown = false;
}

// --- The player changes his den ---

static void ForgetDenChestPoints() {
    Points::Forget();
    DenChestState::ExpectedEndId.clear();
    ChestConfig::ClearConfig();
}
static void OnEnteredDen(RpcResponseCode code, const Dens::Group*) {
    if (code != RpcResponseCode::Success) return;
    ForgetDenChestPoints();
    // The clearing has to come first, since TryFetchConfig does nothing while a config is loaded
    // or on its way.
    ChestConfig::TryFetchConfig();
}
static void OnLeftDen(RpcResponseCode code, const std::string&) {
    if (code == RpcResponseCode::Success) ForgetDenChestPoints();
}
static const bool s_denChestFollowsDen =
    (Dens::Event_CreatedGroup += OnEnteredDen, Dens::Event_JoinedGroup += OnEnteredDen,
     Dens::Event_LeftGroup += OnLeftDen, true);

} // namespace game
