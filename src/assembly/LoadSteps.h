#pragma once

#include "game/PromiseGameModuleLoader.h"

namespace game {

// What is loaded before the player sees his first place, in this order. A feature adds its line.
std::vector<GameLoadModule> LoadSteps();

} // namespace game
