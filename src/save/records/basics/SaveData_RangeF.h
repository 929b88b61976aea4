#pragma once

#include "engine/base/Fields.h"

namespace game {

struct SaveData_RangeF {
    float m_min = 0, m_max = 0;

    FIELDS_NAMED(SaveData_RangeF, (m_min, "0"), (m_max, "1"))
};

} // namespace game
