#pragma once

#include "engine/base/Fields.h"
#include "levels/fog/FogGroupID.h"

#include <vector>

namespace game {

struct SaveData_FogMap {
    std::vector<std::vector<FogGroupID>> m_fogGroupIDMap; // by column and row

    FIELDS_NAMED(SaveData_FogMap, (m_fogGroupIDMap, "0"))
};

} // namespace game
