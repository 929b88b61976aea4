#pragma once

namespace game {

// A dragon.
class Monster {
public:
    static inline int s_baseNumConcurrentHarvesters = 0; // from the globals table
};

} // namespace game
