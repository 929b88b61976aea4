/*
 * Answers each change of dragon power with an empty function, so nothing follows.
 */
#include "features/chests/VGDailyChestsManager.h"

#include "engine/base/Pending.h"

namespace game {

std::function<void()> VGDailyChestsManager::OnDragonPowerChanged(int) {
    PENDING("there are no daily chests");
    return {};
}

} // namespace game
