#pragma once

#include "engine/base/Enum.h"

namespace game {

class MatchObjectDefinition;

ENUM(ChallengeLevelDifficultyID, int, Level1 = 0, Level2, Level3)

// How much time there is.
ENUM(ChallengeLevelV2VariantID, int, Variant1_Easier = 0, Variant2_Normal, Variant3_Harder,
     Variant4_EasierFirstPartOnly, Variant5_V1TimesPlus2Levels)

// One of the three stages of a level against the clock. They are played one after another.
struct ChallengeLevelData {
    static inline ChallengeLevelV2VariantID Variant = ChallengeLevelV2VariantID::Variant1_Easier; // of all

    MatchObjectDefinition* Reward = nullptr;
    int RewardDupeCostGems = 0; // to get the reward twice
    ChallengeLevelDifficultyID Difficulty = ChallengeLevelDifficultyID::Level1;
    float m_timeTarget = 0; // seconds in which the level can well be done

    float TimeLimit() const;
};

} // namespace game
