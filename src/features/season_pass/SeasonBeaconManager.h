#pragma once

#include "engine/base/Enum.h"
#include "save/records/features/SaveData_RoyalPassBeaconProgress.h"
#include "save/records/features/SaveData_RoyalPassProgress.h"

namespace game {

ENUM(SeasonBeaconTutorialSteps, int, NOT_STARTED = 0, DIALOGUE_1, FIRST_TAP, DIALOGUE_2, SECOND_TAP, IDLE)

// What the level of the season's beacon does for the season: better rewards.
class SeasonBeaconManager {
public:
    static constexpr int StartingLevelForMigratingUsers = 3;
    static inline SaveData_RoyalPassBeaconProgress Saved;

    static bool IsPlayerInTest(); // the beacon gives missions, and grows
    static int BeaconLevel();     // from 0
    static bool IsMaxLevelReached();
    // With so many missions more than were done.
    static bool IsReadyToUpgrade(int moreMissions = 0);
    static bool IsMissionRewardClaimable();

    // A claimed reward stays as it was at that level. These change only the record.
    static void NoteClaim(bool isGold, int questId);
    static int GetRewardClaimLevel(bool isGold, int questId); // -1: it wasn't claimed
    static int GetLevelFor(bool isGold, int questId, int highest);
    // A new season forgets them. What older versions claimed has no level yet.
    static void SyncSeason(const SaveData_RoyalPassProgress& season);

    static SeasonBeaconTutorialSteps TutorialStep() { return SeasonBeaconTutorialSteps(Saved.TutorialStep); }
    static void SetTutorialStep(SeasonBeaconTutorialSteps step) { Saved.TutorialStep = int(step); }
};

} // namespace game
