#pragma once

#include <string>

namespace game {

// Missions on islands of their own, to which the player sends dragons.
class DragonMissionsManager {
public:
    static std::string GetActiveDMScreen(); // the name of the open screen, for statistics
};

} // namespace game
