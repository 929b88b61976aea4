/*
 * Leads a den's chest from its announcement to the player's share. Update looks about once a
 * second: it has the config fetched, closes an event shortly after its end date, spaces the
 * retries and lets waiting points be told. OnConfigLoaded compares event and user with the saved
 * ones and starts afresh if either differs. When results arrive, CalculateClaimableChest works out
 * the level won and stores it along with the marks that it is settled. Thresholds of the event
 * before are kept as well, because its results may come after the next one has loaded.
 */
#include "features/social/dens/chest/DenChestEventManager.h"

#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/json/JsonMapping.h"
#include "features/notifications/VGNotifications.h"
#include "features/social/dens/DenResults.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestAnalytics.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestRewardSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>
#include <array>

namespace game {

using ChestEvent = DenChestEventManager;
using ChestConfig = DenChestConfigManager;
using State = DenChestState;
using engine::TimeSpan;

// --- Its days ---

static void TellOfDenChest(bool isEvent) {
    DenChestAnalytics::SendFunnel(DenChestFunnelEventType::Receive);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DenChestOnReceiveNewChestEvent, isEvent);
}

void ChestEvent::OnConfigLoaded() {
    const DenChestConfig& event = *ChestConfig::GetCurrentEventData();
    if (!event.IsEventActive) return TellOfDenChest(false);
    // m_eventId still names the former event here, so its thresholds are put aside before the next
    // line replaces them. When the same event loads again they stay as they are.
    if (State::Saved.m_eventId != event.DenChestEventID)
        State::Saved.m_thresholdsBefore = State::Saved.m_thresholds;
    State::Saved.m_thresholds = event.ChestLevelThresholds;
    const std::string user = VGDenUtils::GetMyUserId(); // another server knows him by another name
    if (State::Saved.m_userId.empty()) State::Saved.m_userId = user; // earlier versions kept none
    if (State::Saved.m_eventId == event.DenChestEventID && State::Saved.m_userId == user) return;
    // For the same user it stays, even with a new event: he may still be waiting for the results
    // of the earlier one.
    if (State::Saved.m_userId != user) State::ExpectedEndId.clear();
    State::Saved.m_eventId = event.DenChestEventID;
    State::Saved.m_userId = user;
    State::Saved.m_timesToldFull = 0;
    State::FirstDenId.clear();
    State::IsEligible = false;
    DenChestPointSystem::Forget();
    TellOfDenChest(true);
}

TimeSpan ChestEvent::TimeLeft() {
    const DenChestConfig* event = ChestConfig::GetCurrentEventData();
    if (!event) return {};
    const auto end = engine::DateTime::FromUnixSeconds(event->EndDate);
    return std::max(end - VGDate::ServerUtcNow(), TimeSpan());
}
bool ChestEvent::IsDenChestEventOnGoing() {
    const DenChestConfig* event = ChestConfig::GetCurrentEventData();
    return ChestConfig::IsConfigLoaded() && event && TimeLeft() > TimeSpan() &&
           VGDate::ServerUtcNow().UnixSeconds() > event->StartDate;
}
bool ChestEvent::DidDenCompleteEvent() {
    const int highest = VGDenUtils::GetHighestDenChestLevel();
    // Without the first test, two zeros would pass for a full chest.
    return highest > 0 && VGDenUtils::GetCurrentDenChestLevel() == highest;
}

// After an event, and while nobody answers, it asks for the next one, less and less often.
static void RetryDenChest(double now) {
    constexpr std::array k_waits{7, 31, 59, 151, 359, 1021, 4093};
    static std::optional<double> s_next;
    static std::size_t s_tries = 0;
    using enum ChestConfig::DenChestConfigStatus;
    const bool hasEnded = ChestConfig::Status() == Cleared;
    if (ChestConfig::Status() != Error && !hasEnded) {
        // The row of waits outlasts FetchingConfig, so a try that fails goes on with the next
        // longer wait. Any status besides Error, Cleared and FetchingConfig ends the row.
        if (ChestConfig::Status() != FetchingConfig) s_next.reset();
        return;
    }
    if (!s_next) {
        s_next = now + (hasEnded ? engine::Random::Shared().Float(1, 120) : 1); // not all players at once
        s_tries = 0;
    }
    if (now < *s_next) return;
    // The index stops at the last entry: the first turn sets a wait of 7 seconds, the seventh and
    // those after it 4093.
    s_next = now + k_waits[std::min(s_tries++, k_waits.size() - 1)];
    ChestConfig::ReFetchDenChestConfig();
}

// It takes the last points until a moment after the end.
static bool HasServerCounted(const DenChestConfig& event) {
    constexpr std::int64_t k_seconds = 35;
    return VGDate::ServerUtcNow().UnixSeconds() >= event.EndDate + k_seconds;
}

void ChestEvent::Update() {
    static double s_nextLook = 0;
    const double now = engine::Time::RealNow();
    if (now < s_nextLook || !VGNakamaGroupService::IsInitialized()) return;
    // Start and end are judged by the server's time, so nothing is decided while that is in doubt.
    // s_nextLook isn't moved yet, so the next frame looks again.
    if (VGServices::GetTimerService()->IsRemoteTimeDirty()) return;
    s_nextLook = now + 1;
    if (ChestConfig::Status() == ChestConfig::DenChestConfigStatus::WaitingToFetchConfig &&
        VGNakamaGroupService::MyGroup())
        ChestConfig::TryFetchConfig();
    // ClearConfig ends the ConfigLoaded state, so this runs once for an event that has ended.
    // RetryDenChest below sees Cleared in the same call and plans the search for the next one.
    if (ChestConfig::IsConfigLoaded() && HasServerCounted(*ChestConfig::GetCurrentEventData())) {
        DenResults::Ask();
        ChestConfig::ClearConfig();
    }
    RetryDenChest(now);
    DenChestPointSystem::TellPoints();
}

// On the evening after it has ended; the chest is there then.
static const NotificationRule s_denChestReminder(130, [](auto& all) {
    if (!ChestEvent::IsDenChestEventOnGoing() || !DenChestPointSystem::DidUserPassEligibility()) return;
    const DenChestConfig& event = *ChestConfig::GetCurrentEventData();
    const engine::DateTime end = engine::DateTime::FromUnixSeconds(event.EndDate).ToLocal();
    // With the hour at 17, an end at 15:00 local time gives 17:00 that day, and an end at 20:00
    // gives 17:00 on the day after.
    engine::DateTime evening = end.Date() + TimeSpan::FromHours(event.LocalNotificationTime);
    if (evening < end) evening = evening + TimeSpan::FromDays(1);
    all.push_back({eVGNotificationCategory::DenChest, "den_chest_ready", "Script/Den_Chest_Notification",
                   evening.ToUtc().UnixSeconds()});
});

// --- Its end ---

using ChestResults = VGNakamaCompetitionApi::DenChestResults;

// The next event may run already, with levels of its own.
static bool IsOfEarlierEvent(const std::string& leaderboardId) {
    // The dash keeps ids apart that begin alike: if the saved event is "7", then "7-a" belongs to
    // it and "70-a" doesn't. With no former thresholds at hand, results count as those of the
    // present event.
    return !State::Saved.m_thresholdsBefore.empty() &&
           !leaderboardId.starts_with(State::Saved.m_eventId + "-");
}

// 0: the player wins nothing.
static int LevelWon(const ChestResults& mine, const std::vector<ChestResults>& all,
                    const std::vector<int>& thresholds) {
    // The player must reach the first threshold on his own, then the den's sum sets the level.
    // With a first threshold of 100, his 90 points win nothing however much the others have; with
    // his 120 and their 450, the level is that of 570. The thresholds mustn't be empty.
    if (mine.Score < thresholds.front() || VGDenUtils::IsPlayerInLeaveBlockerState()) return 0;
    std::int64_t total = 0;
    for (const ChestResults& result : all) total += result.Score;
    return VGDenUtils::CalculateDenChestLevel(total, thresholds);
}

bool ChestEvent::CalculateClaimableChest(const VGNakamaCompetitionApi::DenChestEndNotificationMetadata& end) {
    const std::string me = VGDenUtils::GetMyUserId();
    if (me.empty() || !VGNakamaGroupService::IsInitialized()) return false;
    const auto mine = std::ranges::find(end.Results, me, &ChestResults::OwnerId);
    // Without a result of his, or for a den that isn't his now, there is nothing to give. True
    // ends the matter.
    if (mine == end.Results.end() || !VGNakamaGroupService::IsMyGroup(end.DenID)) return true;
    const std::string mark = "den chest:" + mine->LeaderboardId;
    // The saved id also covers results that won nothing, but just the last ones settled. GivenOnce
    // remembers the chests that were given before.
    if (mine->LeaderboardId == State::Saved.m_settledLeaderboardId || GivenOnce::Has(mark)) return true;

    const bool isEarlier = IsOfEarlierEvent(mine->LeaderboardId);
    const auto& thresholds = isEarlier ? State::Saved.m_thresholdsBefore : State::Saved.m_thresholds;
    if (thresholds.empty()) return false; // a new game doesn't know them yet: the inbox tells it again
    const int level = LevelWon(*mine, end.Results, thresholds);
    // Only one waits in the den; an earlier one makes room, and lies in the camp.
    if (level > 0 && VGDenUtils::DoesUserHaveClaimableDenChest() && DenChestRewardSystem::Claim() == 0)
        return false;
    // The marks and the chest belong together: a save between them could keep the mark and lose
    // the chest, or keep the chest and give it again.
    return VGSaveLoad::InOneStep([&] {
        State::Saved.m_settledLeaderboardId = mine->LeaderboardId;
        if (!isEarlier) State::FirstDenId.clear(); // else he has won points in the one that runs
        State::ExpectedEndId.clear();
        if (level == 0) return true;
        GivenOnce::Claim(mark);
        State::ClaimableLeaderboardId = mine->LeaderboardId;
        VGDenUtils::StoreClaimableDenChestLevel(level);
        return true;
    });
}

} // namespace game
