#pragma once

namespace game {

struct SaveData_DeathComponent {
    int m_deadLevel = 0;
    int m_HP_Target = 0; // what is left to heal
    int m_maxHP = 0;
    int m_revivalPoints = 0;
    float m_revivalPointsMultiplier = 0;
};

} // namespace game
