#pragma once

#include "engine/base/Value.h"

#include <string>

namespace game {

enum class VGEventType : int;

// Milestones of a player, told once each to the service that knows where new players come from.
class AppsFlyerEvents {
public:
    static void OnLaunch();
    static void OnPurchase();
    static void OnLevelComplete(const std::string& levelId);
    static void OnHomeUnlock();
    static void OnChestOpenedWithGem();
    static void OnDragonPowerIncrease(int dragonPower);
    static void OnGrindingEventBeaconIncrease(int level);
    static void OnSeasonBeaconIncrease(int level);
    static void OnDragonHomeEntered();
    static void OnPurchaseSeasonPass(); // told each time, like the next
    static void OnCompleteSeason();

    // Once for each live event.
    static void OnEventEntered(VGEventType type, const std::string& eventId);
    static void OnDenEventEntered(const std::string& eventId);
    static void OnBoutiqueEventEntered(const std::string& eventId);

    static engine::ValueMap AllNames(); // each with itself, as the service wants them

private:
    static void TrySendEvent(const std::string& name, bool condition);
    static void TrySendAttendance(const std::string& ownEvent, const std::string& eventId);
};

} // namespace game
