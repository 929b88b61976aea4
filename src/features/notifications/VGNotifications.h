#pragma once

#include "engine/base/Enum.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

// Each has a block of numbers for its notifications.
ENUM(eVGNotificationCategory, int, Chalice = 1000, Retention = 2000, DailyChest = 3000, VictoryChest = 4000,
     ZazoQuest = 5000, Dragon = 6000, ZazoShopRefresh = 7000, TappableWonder = 8000, DailyStreak = 9000,
     DustBunnies = 10000, DragonMissions = 11000, GrindingBeacon = 12000, DenChest = 13000,
     CloudIsleBeacon = 14000, SeasonalOffer = 15000)

// Reminders that the player gets while the game isn't running, and the switch for them. They are planned anew
// each time the game goes to the background, and gone when it is back.
class VGNotifications {
public:
    static constexpr const char* KEY__LOCAL_NOTIF = "local_notif_toggle";

    struct NotificationData {
        eVGNotificationCategory Category;
        std::string Id;               // of the reason; several may share one
        std::string Term;             // of its text
        std::int64_t InitialFireTime; // Unix seconds
        int SecondsOffset = 0;        // so that it keeps its distance from the one before
        std::int64_t FinalFireTime() const { return InitialFireTime + SecondsOffset; }
    };

    static bool isFeatureEnabled();
    static bool isLocalNotificationsOn();
    static bool isPermissionGranted(); // by the system
    static void SetLocalNotifications(bool on);

    static void ScheduleNotifications();                                            // the game goes
    static void OnReturn();                                                         // it is there
    static std::int64_t TomorrowAt(int hour);                                       // of the player's clock
    static std::vector<NotificationData> Spread(std::vector<NotificationData> all); // in order, with distance
};

// What a feature has to remind of. It registers it in its own folder; they are asked in the order of the
// numbers:
//
//   static const NotificationRule s_streakReminder(70, [](auto& all) { all.push_back({...}); });
class NotificationRule {
public:
    using Add = std::function<void(std::vector<VGNotifications::NotificationData>& all)>;
    NotificationRule(int order, Add add);
};

} // namespace game
