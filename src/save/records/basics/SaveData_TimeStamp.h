#pragma once

#include "engine/base/Fields.h"

#include <cstdint>

namespace game {

struct SaveData_TimeStamp {
    std::uint64_t m_timestamp = 0; // Unix seconds

    FIELDS_NAMED(SaveData_TimeStamp, (m_timestamp, "0"))
};

} // namespace game
