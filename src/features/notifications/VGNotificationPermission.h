#pragma once

#include "engine/base/Enum.h"

namespace game {

// Asks the player whether he wants reminders, at a moment when they would help. A no counts for all moments;
// the switch in the settings stays.
class VGNotificationPermission {
public:
    ENUM_IN_CLASS(TriggerType, int, Level20 = 0, Level25, Level40, NoChalices, AllDragonsAsleep)

    static bool TryAskForPermission(TriggerType trigger); // whether it asked
    static bool DidAskPermissionFor(TriggerType trigger);
};

} // namespace game
