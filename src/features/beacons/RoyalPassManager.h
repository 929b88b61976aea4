#pragma once

#include "data/Boosts.h"

#include <string>

namespace game {

// The season pass.
class RoyalPassManager {
public:
    static bool CanApplyBoosts();                      // while a season runs that the player has unlocked
    static float GetBoost(SeasonQuestRewardType type); // the factor: 1.25 for 25 percent
    static std::string BoostText(SeasonQuestRewardType type); // "+25%"; for storage "x1.5"
    static bool IsGoldPassActive();
};

} // namespace game
