#include "features/events/VGEventManager.h"

#include "engine/base/DateTime.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"
#include "presentation/Localization.h"

#include <algorithm>

namespace game {

bool VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() {
    PENDING("there are no live events yet");
    return false;
}

int VGEventManager::GetActionRewardValue(GameActionTypeID, const MatchObjectDefinition*, int) {
    PENDING("live events give no points");
    return 0;
}

} // namespace game
