#pragma once

#include <string_view>

namespace engine {

// Cameras draw the layers in their mask. -1 for an unknown name.
int LayerNumber(std::string_view name);

} // namespace engine
