#pragma once

#include "config/ExperimentData.h"

namespace game {

struct NotificationExperimentData {
    bool AutoEnableNotifications = true; // players needn't switch them on, and can't switch them off
    FIELDS(NotificationExperimentData, AutoEnableNotifications)
};
inline ExperimentData<NotificationExperimentData> k_notificationExperiment("hc_notification_config");

} // namespace game
