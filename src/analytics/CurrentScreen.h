#pragma once

#include <string>

namespace game::VGAnalyticsHelper {

// Where the player is.
std::string GetActiveScreenName(); // as most events name it: "InGame" for the camp
std::string GetCurrentScreenId();  // as those about the saves do: "in_camp"

} // namespace game::VGAnalyticsHelper
