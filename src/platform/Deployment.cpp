#include "platform/Deployment.h"

#include <cstdlib>

namespace platform {

std::string DeploymentSetting(const std::string& name, const std::string& fallback) {
    const char* value = std::getenv(("HALCYRA_" + name).c_str());
    return value ? value : fallback;
}

} // namespace platform
