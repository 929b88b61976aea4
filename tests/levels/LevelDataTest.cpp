#include "levels/data/LevelData.h"

#include <gtest/gtest.h>

namespace game {

TEST(LevelDataTest, EachRoundOfRewardsAsksForMoreWins) {
    LevelData::k_baseWinsToReward1 = 3;
    LevelData::k_baseWinsToReward2 = 5;
    LevelData::k_baseWinsToReward3 = 8;
    LevelData::k_winRequirementIncrement = 2;
    LevelData::k_levelProgressReward2 = "Second";
    LevelData::k_levelProgressReward3 = "Third";
    LevelData level;
    level.LevelProgressReward1 = "First";
    std::string rewards;
    for (; level.NumProgressRewardsCollected < 6; ++level.NumProgressRewardsCollected)
        rewards += level.GetProgressRewardPrefabName() + " " +
                   std::to_string(level.GetTotalWinsNeededForThisProgressReward()) + ", ";
    EXPECT_EQ(rewards, "First 3, Second 5, Third 8, First 5, Second 7, Third 10, ");
}

} // namespace game
