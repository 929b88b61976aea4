#pragma once

#include "engine/base/Enum.h"

namespace game {

// What a dragon does.
ENUM(MonsterStateID, int, Idle = 0, Attack, Harvest, Build, WorkOn, DropItem, Wander, Sleep, Relax,
     OnDragonMission)

} // namespace game
