#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <string>

namespace game {

// One object of a board, of loot, or of the player's own dragons.
struct SaveData_DrawnObject {
    std::uint64_t m_guid = 0;
    std::string m_prefabName;
    bool m_exists_position = false;
    engine::Vec3 m_position;
    int m_widthInTiles = 0, m_heightInTiles = 0;
};

} // namespace game
