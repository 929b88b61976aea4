#pragma once

namespace game {

// Milestones of a player, told once each to the service that knows where new players come from.
class AppsFlyerEvents {
public:
    static void OnChestOpenedWithGem();
    static void OnDragonPowerIncrease(int dragonPower);
};

} // namespace game
