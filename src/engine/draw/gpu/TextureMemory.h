#pragma once

#include <cstddef>

namespace engine {

// The bytes that pictures from files take up in the graphics driver now.
std::size_t TextureMemory();

} // namespace engine
