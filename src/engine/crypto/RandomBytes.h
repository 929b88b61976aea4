#pragma once

#include <string>

namespace engine {

// Unpredictable bytes, for keys and nonces; games of chance use Random.
std::string RandomBytes(std::size_t count);

// A new unique identifier: "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();

} // namespace engine
