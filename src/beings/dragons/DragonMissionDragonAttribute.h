#pragma once

#include "engine/base/Enum.h"

namespace game {

// What dragons are good at on missions. Names stand in tables.
ENUM(DragonMissionDragonAttribute, int, Unset = 0, Any, Fire, Plant, Water, Earth, Fairy, Crystal, Toxic,
     Light, Cosmic)

} // namespace game
