#pragma once

#include "engine/base/DateTime.h"

#include <functional>
#include <string>

namespace game {

// Zazo, who comes by ship with a new quest every day, and with new things for his shop.
class DailyQuestManager {
public:
    static void OnEnterCamp();
    // The action follows the moment in which the quests unlock, or comes at once. It may be empty.
    static void OnDragonPowerChanged(int dragonPower, const std::function<void()>& postUnlockAction);

    static bool IsEnabled();      // his ship has come
    static bool IsUnlockedByDP(); // for good, once the camp has had the dragon power for it
    static engine::TimeSpan GetTimeRemaining(); // until he may come anew; below 0: he does at the next visit
};

} // namespace game
