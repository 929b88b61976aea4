#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// At which level of the season's beacon each quest's rewards were claimed.
struct SaveData_RoyalPassBeaconProgress {
    static constexpr const char* FileID = "RoyalPassBeaconSave";

    int TutorialStep = 0;
    engine::OrderedMap<int, int> _claimedFreeRewards, _claimedGoldRewards;
    std::string CurrentSeason;

    FIELDS_NAMED(SaveData_RoyalPassBeaconProgress, (TutorialStep, "0"), (_claimedFreeRewards, "1"),
                 (_claimedGoldRewards, "2"), (CurrentSeason, "3"))

    // These also save the file.
    void ClaimFreeRewardAtLevel(int questId, int level);
    void ClaimRoyalRewardAtLevel(int questId, int level);
    void ResetRewardLevels();

    // -1 when it wasn't claimed.
    int GetFreeRewardLevel(int questId) const { return _claimedFreeRewards.GetOr(questId, -1); }
    int GetRoyalRewardLevel(int questId) const { return _claimedGoldRewards.GetOr(questId, -1); }
};

} // namespace game
