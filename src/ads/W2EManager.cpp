/*
 * Reports no rewarded video for any feature or gem cost, and drops the action without running it.
 */
#include "ads/W2EManager.h"

#include "engine/base/Pending.h"

namespace game {

bool W2EManager::IsW2EAvailable(Feature, int) {
    PENDING("there are no rewarded videos");
    return false;
}
bool W2EManager::TryPlayW2EVideo(Feature, int, std::function<void()>) {
    return false;
}

} // namespace game
