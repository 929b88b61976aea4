#pragma once

#include "engine/base/Fields.h"

namespace game {

// What the player has achieved in a level, over all tries.
struct SaveData_LevelStats {
    static constexpr int k_binaryFormat = 4;

    int m_timesWon = 0, m_timesLost = 0;
    int m_maxStarsAchieved = 0, m_highScore = 0;
    float m_bestTime = 0; // seconds; 0: none yet
    int m_timesWonSinceLastReward = 0, m_numProgressRewardsCollected = 0;
    int m_timesExitedWithoutEnd = 0; // since it last ended

    FIELDS_NAMED(SaveData_LevelStats, (m_timesWon, "0"), (m_timesLost, "1"), (m_maxStarsAchieved, "2"),
                 (m_highScore, "3"), (m_bestTime, "4"), (m_timesWonSinceLastReward, "5"),
                 (m_numProgressRewardsCollected, "6"), (m_timesExitedWithoutEnd, "7"))
};

} // namespace game
