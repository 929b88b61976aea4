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
};

} // namespace game
