#pragma once

#include <functional>

namespace game {

// A chest for every day on which the player comes back. It needs some dragon power.
class VGDailyChestsManager {
public:
    // What comes after the moment in which the chests appear; mostly nothing.
    static std::function<void()> OnDragonPowerChanged(int dragonPower);
};

} // namespace game
