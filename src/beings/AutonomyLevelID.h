#pragma once

#include "engine/base/Enum.h"

namespace game {

// Who chose what a dragon does now: itself, or the player.
ENUM(AutonomyLevelID, int, Autonomous = 0, UserDirected)

} // namespace game
