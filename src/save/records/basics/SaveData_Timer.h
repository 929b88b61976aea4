#pragma once

#include "save/records/basics/SaveData_RangeF.h"

#include <optional>

namespace game {

struct SaveData_Timer {
    float m_timeLeft = 0, m_originalTime = 0;
    std::optional<SaveData_RangeF> m_timeRange; // from which each restart draws its length

    FIELDS_NAMED(SaveData_Timer, (m_timeLeft, "0"), (m_originalTime, "1"), (m_timeRange, "2"))
};

} // namespace game
