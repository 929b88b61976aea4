#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace game {

// What is too dear for everybody must not come out as nothing.
inline int ToPrice(std::int64_t amount) {
    return int(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

} // namespace game
