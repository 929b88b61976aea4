#pragma once

#include <string>

namespace game::VGAnalyticsHelper {

std::string GetCurrentScreenId(); // where the player is, as events about the saves name it: "in_camp"

} // namespace game::VGAnalyticsHelper
