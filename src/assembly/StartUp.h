#pragma once

#include <string>

namespace game {

// Loads the game's data and opens a level: by itself the first one.
void StartUp(const std::string& levelID = {});

} // namespace game
