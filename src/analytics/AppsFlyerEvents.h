#pragma once

#include "engine/base/Value.h"

#include <string>

namespace game {

// Milestones of a player, told once each to the service that knows where new players come from.
class AppsFlyerEvents {
public:
    static void OnLaunch();
    static void OnPurchase();
    static void OnLevelComplete(const std::string& levelId);
    static void OnHomeUnlock();
    static void OnChestOpenedWithGem();
    static void OnDragonPowerIncrease(int dragonPower);

    static engine::ValueMap AllNames(); // each with itself, as the service wants them

private:
    static void TrySendEvent(const std::string& name, bool condition);
};

} // namespace game
