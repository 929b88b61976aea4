#pragma once

#include <string>

namespace game {

// The experiments of which the player is a part.
class AXOManager {
public:
    static bool IsActive(const std::string& experimentId);
    static int GetIntOrDefault(const std::string& experimentId, const std::string& variableName,
                               int defaultValue);
};

} // namespace game
