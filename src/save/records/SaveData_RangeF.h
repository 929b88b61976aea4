#pragma once

namespace game {

struct SaveData_RangeF {
    float m_min = 0, m_max = 0;
};

} // namespace game
