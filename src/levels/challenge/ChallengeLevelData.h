#pragma once

#include "engine/base/Enum.h"

#include <cmath>

namespace game {

class MatchObjectDefinition;

ENUM(ChallengeLevelDifficultyID, int, Level1 = 0, Level2, Level3)

// One of the three stages of a level against the clock. They are played one after another.
struct ChallengeLevelData {
    MatchObjectDefinition* Reward = nullptr;
    int RewardDupeCostGems = 0; // to get the reward twice
    ChallengeLevelDifficultyID Difficulty = ChallengeLevelDifficultyID::Level1;
    float m_timeTarget = 0; // seconds in which the level can well be done

    float TimeLimit() const { return std::nearbyint(m_timeTarget * 1.25f); }
};

} // namespace game
