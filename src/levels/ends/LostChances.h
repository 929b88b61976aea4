#pragma once

#include "engine/object/Routine.h"

namespace game {

class Goal;
class Level;

// Its star can't be earned any more in this visit.
bool IsOutOfReach(const Goal& goal);

bool CanEarnMoreStars(const Level& level);

// While a level is played, says so when a star is lost, and when what is left can't wake the gate any more.
// Who stays in a won level for its stars has won it for good when no more can be earned.
engine::Routine TellOfLostChances();

} // namespace game
