#pragma once

#include <string>

namespace engine {

// As labels show it, for texts that are put together first.
std::string Translated(const std::string& term);

} // namespace engine
