#pragma once

#include "levels/FogGroupID.h"

#include <vector>

namespace game {

struct SaveData_FogMap {
    std::vector<std::vector<FogGroupID>> m_fogGroupIDMap; // by column and row
};

} // namespace game
