#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

ENUM(SeasonQuestRewardType, int, Portrait = 0, CampObject, Coin, Stone, Gem, SpeedBoost, EnergyBoost,
     StorageBoost)

// What the season pass adds to the player's wallet. The pass defines these in its own folder.
class Boosts {
public:
    static float Of(SeasonQuestRewardType type);         // the factor: 1.25 for 25 percent; 1 without a pass
    static std::string Text(SeasonQuestRewardType type); // "+25%"; for storage "x1.5"
    static bool AreShown();                              // beside what they boost
};

} // namespace game
