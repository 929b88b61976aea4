/*
 * Copies the den chest's state to and from the player's record and answers questions about levels,
 * progress and the hold on leaving a den. Level and progress both walk the same list of
 * thresholds, in which each entry is the cost of one more level and not a running total. The
 * claimable level and the den first scored for live in DenChestState, which the chest's other code
 * reads directly.
 */
#include "features/social/dens/chest/DenChestState.h"

#include "engine/base/TextFormat.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/PlayerFile.h"
#include "save/records/PlayerSection.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

using State = DenChestState;
using Points = DenChestPointSystem;

static const PlayerSection s_denChestSection(
    "the den's chest",
    [](SaveData_PlayerData& saved) {
        saved.m_claimableDenChestData = State::ClaimableLevel;
        saved.m_claimableDenChestLeaderboardID = State::ClaimableLeaderboardId;
        saved.m_denChestBecomeEligible = State::IsEligible;
        saved.m_firstProgressDenID = State::FirstDenId;
        // Derived from the id, so the two can't disagree in the record. On loading, a flag that is
        // false empties the id whatever the record holds.
        saved.m_hasMadeChestProgress = !State::FirstDenId.empty();
        saved.m_expectedDenChestEndNotificationID = State::ExpectedEndId;
    },
    [](const SaveData_PlayerData& saved) {
        State::ClaimableLevel = std::max(saved.m_claimableDenChestData, 0);
        State::ClaimableLeaderboardId = saved.m_claimableDenChestLeaderboardID;
        State::IsEligible = saved.m_denChestBecomeEligible;
        State::FirstDenId = saved.m_hasMadeChestProgress ? saved.m_firstProgressDenID : "";
        State::ExpectedEndId = saved.m_expectedDenChestEndNotificationID;
    });

namespace VGDenUtils {

std::string GetDenChestPrefabName(int level, bool isPremium) {
    // Level 0 is named like level 1. A premium chest of level 3 is DenChest_Premium_3.
    return std::string("DenChest_") + (isPremium ? "Premium_" : "") + std::to_string(std::max(level, 1));
}
std::string GetChestLevelText(int level) {
    return Localization::Translate("Script/ObjectLevelLabel_WithNumber", level);
}

// --- Levels ---

int CalculateDenChestLevel(std::int64_t points, const std::vector<int>& thresholds) {
    // With thresholds 100, 200 and 300, a total of 350 pays 100 and then 200; the 50 left don't
    // reach 300, so the level is 2.
    int level = 0;
    for (const int threshold : thresholds) {
        if (points < threshold) break;
        points -= threshold;
        ++level;
    }
    return level;
}
int GetCurrentDenChestLevel() {
    return CalculateDenChestLevel(Points::GetChestScoreTotal());
}
int GetHighestDenChestLevel() {
    return int(State::Saved.m_thresholds.size());
}

DenChestProgress GetDenChestProgress() {
    const std::vector<int>& thresholds = State::Saved.m_thresholds;
    if (thresholds.empty()) return {};
    if (!Points::DidUserPassEligibility()) return {Points::GetMyChestScore(), thresholds.front()};
    // Same walk as for the level, but it returns the rest: 350 points against 100, 200 and 300
    // give 50 of 300. From 600 on the list is used up and the last threshold is shown as full.
    std::int64_t points = Points::GetChestScoreTotal();
    for (const int threshold : thresholds) {
        if (points < threshold) return {points, threshold};
        points -= threshold;
    }
    return {thresholds.back(), thresholds.back()};
}

// --- Taking it ---

bool DoesUserHaveClaimableDenChest() {
    return State::ClaimableLevel > 0;
}
void StoreClaimableDenChestLevel(int level) {
    // Set before the event is raised, so that listeners who ask the state already see the new
    // level.
    State::ClaimableLevel = level;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::ClaimableDenChestChanged, level);
}

bool IsPlayerInLeaveBlockerState() {
    // This and the next question differ only in whether he is still in that den, so at most one is
    // true, and neither before he has scored.
    return !State::FirstDenId.empty() && !VGNakamaGroupService::IsMyGroup(State::FirstDenId);
}
bool ShouldShowLeaveBlockPopup() {
    return !State::FirstDenId.empty() && VGNakamaGroupService::IsMyGroup(State::FirstDenId);
}

} // namespace VGDenUtils
} // namespace game
