#pragma once

#include "engine/object/Routine.h"

namespace game {

class Goal;

// Its star can't be earned any more in this visit.
bool IsOutOfReach(const Goal& goal);

// While a level is played, says so when a star is lost, and when what is left can't wake the gate any more.
engine::Routine TellOfLostChances();

} // namespace game
