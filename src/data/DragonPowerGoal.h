#pragma once

#include <functional>
#include <string>

namespace game {

// What the camp gets with more dragon power, so that the player knows what he hatches dragons for. A feature
// tells it at the top of a source:
//
//   static const DragonPowerGoal s_friendsGoal("Friends/Title", [] { return k_dragonPowerNeeded; });
class DragonPowerGoal {
public:
    DragonPowerGoal(const char* name, std::function<int()> power); // a term; 0: it is there, or never comes

    static std::string Next(int power); // what comes next: "At 8: Friends"; nothing when all is there
};

} // namespace game
