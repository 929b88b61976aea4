#pragma once

#include "engine/base/DateTime.h"

#include <functional>
#include <string>

namespace game {

class DrawnObject;
struct SaveData_DailyQuest;

// Zazo, who comes by ship with a new wish every day, and with new things for his shop.
class DailyQuestManager {
public:
    static void OnEnterCamp();
    // The action follows the moment in which the quests unlock, or comes at once. It may be empty.
    static void OnDragonPowerChanged(int dragonPower, const std::function<void()>& postUnlockAction);
    static void OnTap(); // on the ship

    static bool IsEnabled();      // his ship has come
    static bool IsUnlockedByDP(); // for good, once the camp has had the dragon power for it
    static int DPThreshold();
    static engine::TimeSpan GetTimeRemaining(); // until he may come anew; below 0: he does at the next visit

    // What he wants now, and what he gives for it.
    static const SaveData_DailyQuest& Quest();
    static bool HasQuest();
    static bool IsCompleted();
    static int CountToGive(); // things in the camp that he would take now
    static DrawnObject* GetShip();

    // Each stores at once what it did; false when there was nothing to do.
    static bool CollectAvailableItemsFromCamp();
    static bool CompleteQuest();

    static void OnQuestPopupOpen();
};

} // namespace game
