#pragma once

#include <vector>

namespace engine {

class Texture;

// Binds all of them. Those that are still in their files are read several at a time, beside the main thread:
// that takes longest when something new opens.
void BindTogether(const std::vector<Texture*>& textures);

} // namespace engine
