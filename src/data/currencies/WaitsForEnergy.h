#pragma once

#include "engine/base/News.h"

namespace game {

// The player has read that a level costs more energy than he has, buys none, and stays.
inline engine::News<> WaitsForEnergy{"the player waits for energy"};

} // namespace game
