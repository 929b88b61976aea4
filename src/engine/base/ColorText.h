#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string_view>

namespace engine {

// "#rrggbb" or "#rrggbbaa"; the sign may be missing.
std::optional<Color> ParseColor(std::string_view text);

} // namespace engine
