// Reminds of the event beacon: when its next mission can be discarded, and when the discarded one makes way.
#include "engine/base/Clock.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/notifications/VGNotifications.h"

namespace game {

static const NotificationRule s_eventBeaconReminders(120, [](auto& all) {
    // Without the progress options neither reminder is added.
    if (!k_basicCampExperiment->ProgressOptionsEnabled) return;
    const auto remind = [&](std::int64_t since, int hours, const char* id, const char* term) {
        // Counted in seconds: a start at 1000000 with 12 hours is due at 1043200.
        const std::int64_t due = since + hours * 3600;
        // A start of 0 means there is nothing to remind of, and a time already past is left out,
        // so each rule run adds two reminders at most.
        if (since > 0 && due > engine::Clock::UnixSeconds())
            all.push_back({eVGNotificationCategory::GrindingBeacon, id, term, due});
    };
    const SaveData_BeaconMissionProgress& missions = BeaconMissionManager::Saved;
    remind(missions.LastTimeDiscardFollowedThrough, 12, "grinding_beacon_daily_discard_available",
           "Dialogs/Notification_Grinding_Beacon_Mission_DiscardAvailable_Body");
    remind(missions.LastTimeDiscardChosen, 3, "grinding_beacon_daily_discard_complete",
           "Dialogs/Notification_Grinding_Beacon_Mission_SkipTimerReady_Body");
});

} // namespace game
