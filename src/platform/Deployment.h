#pragma once

#include <string>

namespace platform {

// Addresses, keys and secrets that differ between deployments and don't belong into the code: the environment
// variable HALCYRA_<NAME>, else the fallback. Never log one.
std::string DeploymentSetting(const std::string& name, const std::string& fallback = {});

} // namespace platform
