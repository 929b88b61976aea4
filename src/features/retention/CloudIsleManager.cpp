/*
 * Plugs the cloud isle into the board's hooks.
 */
#include "features/retention/CloudIsleManager.h"

#include "board/objects/BoardHooks.h"
#include "engine/base/Pending.h"

namespace game {

// The comma expression sets both hooks during static initialisation; the final true merely gives
// the constant a value.
static const bool s_isleBoard = (BoardHooks::PullBeyondBoard = CloudIsleManager::GetBeaconLockPosition,
                                 BoardHooks::MayLeaveBoard = CloudIsleManager::IsFeatureEnabled, true);

bool CloudIsleManager::IsFeatureEnabled() {
    PENDING("there is no cloud isle");
    return false;
}
std::optional<engine::Vec2> CloudIsleManager::GetBeaconLockPosition() {
    PENDING("there is no cloud isle");
    return {};
}

} // namespace game
