#include "features/events/VGEventManager.h"

#include "engine/base/Pending.h"

namespace game {

bool VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() {
    PENDING("there are no live events yet");
    return false;
}

} // namespace game
