#pragma once

#include <cstdint>

namespace game {

struct SaveData_TimeStamp {
    std::uint64_t m_timestamp = 0; // Unix seconds
};

} // namespace game
