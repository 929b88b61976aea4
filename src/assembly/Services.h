#pragma once

#include <functional>

namespace game {

// Starts the framework's services, then the game's own. Calls when all run, which can take until the player
// has answered the legal dialogs.
void StartServices(std::function<void()> whenReady);

} // namespace game
