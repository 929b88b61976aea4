#include "features/retention/CloudIsleManager.h"

#include "engine/base/Pending.h"

namespace game {

bool CloudIsleManager::IsFeatureEnabled() {
    PENDING("there is no cloud isle");
    return false;
}
std::optional<engine::Vec2> CloudIsleManager::GetBeaconLockPosition() {
    PENDING("there is no cloud isle");
    return {};
}

} // namespace game
