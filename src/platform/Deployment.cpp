#include "platform/Deployment.h"
#include "platform/RestSecrets.h"

#include <cstdlib>

namespace platform {

std::string DeploymentSetting(const std::string& name, const std::string& fallback) {
    const char* value = std::getenv(("HALCYRA_" + name).c_str());
    return value ? value : fallback;
}

std::string RestSecret() {
    return DeploymentSetting("REST_SECRET");
}
std::string LegalSecret() {
    return DeploymentSetting("LEGAL_SECRET", RestSecret());
}

} // namespace platform
