#pragma once

#include "save/records/features/SaveData_BeaconMissionProgress.h"

namespace game {

// Whether the board already holds what a mission's task needs.
class ItemCounter {
public:
    static bool CanBeDoneNow(const SaveData_BeaconMissionTask& task);
};

} // namespace game
