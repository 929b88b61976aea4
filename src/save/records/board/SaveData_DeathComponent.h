#pragma once

#include "engine/base/Fields.h"

namespace game {

struct SaveData_DeathComponent {
    int m_deadLevel = 0;
    int m_HP_Target = 0; // what is left to heal; 0 or less: it returns to life at once, and the rest flies on
    int m_maxHP = 0;
    int m_revivalPoints = 0;
    float m_revivalPointsMultiplier = 0;

    FIELDS_NAMED(SaveData_DeathComponent, (m_deadLevel, "0"), (m_HP_Target, "1"), (m_maxHP, "2"),
                 (m_revivalPoints, "3"), (m_revivalPointsMultiplier, "4"))
};

} // namespace game
