/*
 * Holds the player's switch for reminders and its row in the settings. The app's configuration
 * decides whether the feature exists, the experiment gives the default, and a choice kept under
 * KEY__LOCAL_NOTIF goes before that default. The row reads and changes this state only through the
 * functions of VGNotifications.
 */
#include "notifications/VGNotifications.h"

#include "engine/base/Pending.h"
#include "game/HalcyraAppConfig.h"
#include "game/VGServices.h"
#include "notifications/NotificationExperimentData.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "ui/settings/Setting.h"

namespace game {

static const Setting s_reminderSetting(
    {.name = "Notifications",
     .text = "Settings/Notifications",
     .icon = "icon_reminder",
     .page = SettingsPage::General,
     .order = 70,
     .event = "Notifications",
     .details = "Settings/Notifications_Body",
     .isShown =
         [] {
             // The row is only there when reminders don't come on by themselves.
             return VGNotifications::isFeatureEnabled() &&
                    !k_notificationExperiment->AutoEnableNotifications;
         },
     .isOn =
         [] { return VGNotifications::isLocalNotificationsOn() && VGNotifications::isPermissionGranted(); },
     .set = [](bool) { VGNotifications::ToggleLocalNotifications(); }});

bool VGNotifications::isFeatureEnabled() {
    return HalcyraAppConfig::LOCAL_NOTIFICATIONS_ENABLED();
}

bool VGNotifications::isLocalNotificationsOn() {
    const bool byItself = k_notificationExperiment->AutoEnableNotifications;
    IPersistencyService* store = VGServices::GetDB();
    // The experiment's value counts until the player has made a choice, and also when there is no
    // store.
    return store ? store->GetBool(KEY__LOCAL_NOTIF, byItself) : byItself;
}

// The desktop asks nobody before it shows a notification.
bool VGNotifications::isPermissionGranted() {
    return true;
}

void VGNotifications::ToggleLocalNotifications() {
    IPersistencyService* store = VGServices::GetDB();
    if (!isFeatureEnabled() || !store) return;
    // The flip starts from the value in force, default included: if nothing is stored and the
    // default is true, the first toggle stores false.
    store->SetBool(KEY__LOCAL_NOTIF, !isLocalNotificationsOn(), true);
    // Reads the new state back, so permission is asked for only after switching on.
    if (isLocalNotificationsOn()) AskForPermission();
}

void VGNotifications::AskForPermission() {
    PENDING("no reminders come while the game isn't running");
}

} // namespace game
