/*
 * Holds the player's switch for reminders and builds the list that the platform shows later.
 * ScheduleNotifications runs the rules that features have registered, Spread sorts and spaces what
 * they added, and the result goes to platform::Reminders. OnReturn clears the reminders and
 * reports the one that opened the game. The switch lives in the key-value store, and the push
 * service reads it as its permission too.
 */
#include "features/notifications/VGNotifications.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "features/notifications/NotificationExperimentData.h"
#include "features/notifications/push/IPushNotificationService.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/reminders/Reminders.h"
#include "texts/Localization.h"
#include "ui/settings/Setting.h"

#include <algorithm>
#include <map>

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
             return VGNotifications::isFeatureEnabled() && !k_notificationExperiment->AutoEnableNotifications;
         },
     .isOn =
         [] { return VGNotifications::isLocalNotificationsOn() && VGNotifications::isPermissionGranted(); },
     .set = VGNotifications::SetLocalNotifications});
static const CommonEventField s_remindersTold(
    "notifications", [] { return VGNotifications::isLocalNotificationsOn() ? "True" : "False"; }, "settings");

// --- The switch ---

bool VGNotifications::isFeatureEnabled() {
    return HalcyraAppConfig::LOCAL_NOTIFICATIONS_ENABLED();
}

bool VGNotifications::isLocalNotificationsOn() {
    // The experiment gives only the default: a stored choice wins over it, so a player who
    // switched reminders off keeps them off when the experiment turns them on.
    const bool byItself = k_notificationExperiment->AutoEnableNotifications;
    IPersistencyService* store = VGServices::GetDB();
    return store ? store->GetBool(KEY__LOCAL_NOTIF, byItself) : byItself;
}

// The desktop asks nobody before it shows a notification.
bool VGNotifications::isPermissionGranted() {
    return true;
}

void VGNotifications::SetLocalNotifications(bool on) {
    IPersistencyService* store = VGServices::GetDB();
    if (!isFeatureEnabled() || !store) return;
    store->SetBool(KEY__LOCAL_NOTIF, on, true);
    ServiceLocator& services = ServiceLocator::Instance();
    // The choice has to be stored first, since the push service's HasPermission reads the same
    // key. Switching off needs no call: the listening loop checks HasPermission and ends by
    // itself.
    if (on && services.HasService<IPushNotificationService>())
        services.GetService<IPushNotificationService>().Register();
}

// --- The plan ---

std::int64_t VGNotifications::TomorrowAt(int hour) {
    const engine::DateTime today = engine::Clock::LocalNow().Date();
    // Counts from today's local midnight, so hour 9 adds 33 hours and gives 09:00 tomorrow.
    return (today + engine::TimeSpan::FromHours(24 + hour)).ToUtc().UnixSeconds();
}

static std::multimap<int, NotificationRule::Add>& Rules() {
    // A static inside a function is built at first use, so rules in other source files can
    // register before this file's own statics exist. Rules with the same number run in order of
    // registration.
    static std::multimap<int, NotificationRule::Add> all;
    return all;
}
NotificationRule::NotificationRule(int order, Add add) {
    Rules().emplace(order, std::move(add));
}

// An entry is measured against the already shifted time of the one before, so delays add up. With
// a distance of 600 and times 1000, 1200 and 1300, the second gets an offset of 400 (1600) and the
// third, whose gap is -300, gets 900 (2200). A distance of 0 or less leaves the list merely
// sorted.
std::vector<VGNotifications::NotificationData> VGNotifications::Spread(std::vector<NotificationData> all) {
    std::ranges::stable_sort(all, {}, &NotificationData::InitialFireTime);
    const int distance = k_notificationExperiment->MinSecondsBetweenNotifications;
    for (std::size_t i = 1; i < all.size() && distance > 0; ++i) {
        const std::int64_t gap = all[i].InitialFireTime - all[i - 1].FinalFireTime();
        if (gap < distance) all[i].SecondsOffset = int(distance - gap);
    }
    return all;
}

void VGNotifications::ScheduleNotifications() {
    if (!isFeatureEnabled() || !isLocalNotificationsOn()) return;
    std::vector<NotificationData> all;
    for (const auto& [order, add] : Rules()) try {
            add(all);
        } catch (const std::exception& error) { // the other reminders come all the same
            ErrorReporting::RecordException(error);
        }
    std::vector<platform::Reminders::Reminder> reminders;
    // The id adds the position in the whole list, not within the category: a Retention reminder in
    // front gets 2000, a DailyChest one after it 3001. Ids stay distinct up to 1000 reminders.
    for (const NotificationData& one : Spread(std::move(all)))
        reminders.push_back({.id = int(one.Category) + int(reminders.size()),
                             .time = one.FinalFireTime(),
                             .title = "Halcyra!",
                             .text = Localization::Translate(one.Term),
                             .category = engine::EnumName(one.Category),
                             .key = one.Id});
    platform::Reminders::Schedule(reminders);
}

// Once, whoever chose with an earlier provider becomes known to this one.
static void MoveFromEarlierProvider() {
    constexpr const char* KEY__MIGRATION = "local_notif_migration";
    IPersistencyService* store = VGServices::GetDB();
    ServiceLocator& services = ServiceLocator::Instance();
    if (!store || !store->HasKey(VGNotifications::KEY__LOCAL_NOTIF) || store->GetBool(KEY__MIGRATION) ||
        !services.HasService<IPushNotificationService>())
        return;
    engine::Log::Info("[Notifications] Migrating user from previous provider");
    services.GetService<IPushNotificationService>().Register();
    store->SetBool(KEY__MIGRATION, true, true);
}

void VGNotifications::OnReturn() {
    MoveFromEarlierProvider();
    platform::Reminders::Clear();
    if (const auto opened = platform::Reminders::OpenedGame())
        VGAnalyticsHelper::SendEvent("notification_login", {{"type", "Notification"},
                                                            {"notification_id", opened->key},
                                                            {"notification_category", opened->category}});
}

} // namespace game
