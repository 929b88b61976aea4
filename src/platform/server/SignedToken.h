#pragma once

#include <string>

namespace platform {

// Whether "token " + Base64("hex signature|vell|player|app|expiry") was signed with the parent company's key.
// It shows that a game signs rightly, not who it is.
bool IsSignedRightly(const std::string& authorization);

} // namespace platform
