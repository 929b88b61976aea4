#pragma once

#include <functional>

namespace game {

// The ship that brings new quests every day. It needs some dragon power.
class DailyQuestManager {
public:
    // The action follows the moment in which the ship arrives, or comes at once. It may be empty.
    static void OnDragonPowerChanged(int dragonPower, const std::function<void()>& postUnlockAction);
};

} // namespace game
