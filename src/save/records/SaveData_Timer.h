#pragma once

#include "save/records/SaveData_RangeF.h"

namespace game {

struct SaveData_Timer {
    float m_timeLeft = 0, m_originalTime = 0;
    bool m_exists_timeRange = false;
    SaveData_RangeF m_timeRange;
};

} // namespace game
