#pragma once

#include "engine/base/News.h"

namespace game {

// The player has read that a level costs more energy than he has, and buys none. Who asks him something says
// so in the flag: one question is enough.
inline engine::News<bool&> WaitsForEnergy{"the player waits for energy"};

} // namespace game
