#pragma once

#include "config/ExperimentData.h"

namespace game {

struct NotificationExperimentData {
    bool AutoEnableNotifications = false;     // players needn't switch them on, and can't switch them off
    bool EnableHCRG9374notifications = false; // more of them
    int MinSecondsBetweenNotifications = 300;
    FIELDS(NotificationExperimentData, AutoEnableNotifications, EnableHCRG9374notifications,
           MinSecondsBetweenNotifications)
};
inline ExperimentData<NotificationExperimentData> k_notificationExperiment("hc_notification_config");

} // namespace game
