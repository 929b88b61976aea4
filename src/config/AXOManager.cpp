#include "config/AXOManager.h"

#include "engine/base/Pending.h"

namespace game {

bool AXOManager::IsActive(const std::string&) {
    PENDING("experiments");
    return false;
}

int AXOManager::GetIntOrDefault(const std::string& experimentId, const std::string& variableName,
                                int defaultValue) {
    if (!experimentId.empty() && !variableName.empty()) PENDING("experiments don't change values");
    return defaultValue;
}

} // namespace game
