#pragma once

namespace game {

// Reminders that the player gets while the game isn't running, and the switch for them.
class VGNotifications {
public:
    static constexpr const char* KEY__LOCAL_NOTIF = "local_notif_toggle";

    static bool isFeatureEnabled();
    static bool isLocalNotificationsOn();
    static bool isPermissionGranted(); // by the system
    static void ToggleLocalNotifications();
    static void AskForPermission();
};

} // namespace game
