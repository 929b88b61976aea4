#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

// What the game keeps of the den's chest, beside the fields that the player's record has for it. All of it is
// stored with the player, so no point is there without the dragon that brought it.
struct SaveData_DenChest {
    static constexpr const char* FileID = "DenChest";

    std::string m_eventId, m_userId; // that were seen last
    std::vector<int> m_thresholds;   // its levels: the points for one more
    int m_timesToldFull = 0;         // that the den has filled the chest

    int m_pointsToTell = 0; // earned in it, but the server hasn't heard of them
    int m_pointsTold = 0;   // the player's points as the server had them last; -1: nobody knows

    std::string m_settledLeaderboardId;  // whose end has brought its chest
    std::vector<int> m_thresholdsBefore; // of the event before: how it ended may only be told during this one

    FIELDS_NAMED(SaveData_DenChest, (m_eventId, "0"), (m_userId, "1"), (m_thresholds, "2"),
                 (m_timesToldFull, "3"), (m_pointsToTell, "4"), (m_pointsTold, "5"),
                 (m_settledLeaderboardId, "6"), (m_thresholdsBefore, "7"))
};

// The same for the player's record.
struct DenChestState {
    static inline SaveData_DenChest Saved;

    static inline int ClaimableLevel = 0; // of the chest that the player may take; 0: none
    static inline std::string ClaimableLeaderboardId;
    static inline bool IsEligible = false;   // he has won enough himself, in this event
    static inline std::string FirstDenId;    // for which he has scored in it; "": for none
    static inline std::string ExpectedEndId; // of the event whose chest he waits for
};

// --- Questions about it ---

namespace VGDenUtils {

std::string GetDenChestPrefabName(int level, bool isPremium);
std::string GetChestLevelText(int level);

// Without others by the thresholds of the event that runs, or ran last.
int CalculateDenChestLevel(std::int64_t points,
                           const std::vector<int>& thresholds = DenChestState::Saved.m_thresholds);
int GetCurrentDenChestLevel();
int GetHighestDenChestLevel();
struct DenChestProgress { // the player's own until he is eligible, then the den's
    std::int64_t points = 0, needed = 0;
    float Share() const { return needed > 0 ? float(points) / float(needed) : 1; }
};
DenChestProgress GetDenChestProgress();

bool DoesUserHaveClaimableDenChest();
void StoreClaimableDenChestLevel(int level); // and tells; part of a step that saves

// Who has scored in an event is held to that den until it ends.
bool IsPlayerInLeaveBlockerState(); // and is in another, or none
bool ShouldShowLeaveBlockPopup();   // leaving would cost him the chest

} // namespace VGDenUtils
} // namespace game
