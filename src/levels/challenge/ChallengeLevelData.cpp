#include "levels/challenge/ChallengeLevelData.h"

#include <cmath>

namespace game {

float ChallengeLevelData::TimeLimit() const {
    constexpr float k_shares[][3] = {{1.25f, 1.25f, 1.25f}, // by variant and stage
                                     {1, 1, 1},
                                     {0.75f, 0.85f, 0.9f},
                                     {1.25f, 1, 1},
                                     {1, 1, 1}};
    return std::nearbyint(m_timeTarget * k_shares[int(Variant)][int(Difficulty)]);
}

} // namespace game
