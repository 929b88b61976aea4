#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

// What is told of the camp where it isn't open.
struct SaveData_HomeStats {
    static constexpr const char* FileID = "_homeStats";

    int m_dragonPower = 0;
    int m_unhealedLand = 0, m_healedLand = 0, m_fogTilesLeft = 0; // tiles
    int m_runningScore = 0;
    std::string m_bestDragon1, m_bestDragon2, m_bestDragon3;
    int m_starsEarned = 0;
    float m_homeSleepDiscount = 0;
    std::string m_bestHomeId;
    int m_moodPoints = 0; // of the dragon house

    FIELDS_NAMED(SaveData_HomeStats, (m_dragonPower, "0"), (m_unhealedLand, "1"), (m_healedLand, "2"),
                 (m_fogTilesLeft, "3"), (m_runningScore, "4"), (m_bestDragon1, "5"), (m_bestDragon2, "6"),
                 (m_bestDragon3, "7"), (m_starsEarned, "8"), (m_homeSleepDiscount, "9"), (m_bestHomeId, "10"),
                 (m_moodPoints, "11"))
};

} // namespace game
