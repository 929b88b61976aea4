#pragma once

#include "engine/base/DateTime.h"

#include <functional>
#include <string>

namespace game {

// A chest for every day on which the player comes back. It needs some dragon power, and is there only while
// the daily streak isn't.
class VGDailyChestsManager {
public:
    static bool IsDailyChestEnabled();
    static bool IsUnlockedByDP(); // for good
    static int DPThreshold();

    static bool IsDailyChestUnlocked(); // a chest is due
    static engine::TimeSpan GetTimeUntilDailyChestUnlocked();
    static float GetFractionOfTimePassed();
    static std::string GetIdOfNextDailyChest(); // "" without any in the table
    static int GetTotalChestsCollected();
    static bool TryClaimChest();

    static void OnEnterCamp();
    // What comes after the moment in which the chests appear; mostly nothing.
    static std::function<void()> OnDragonPowerChanged(int dragonPower);
    static bool OnPlinthTapped(); // whether he got a chest
};

} // namespace game
