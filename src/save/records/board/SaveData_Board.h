#pragma once

#include "save/records/board/SaveData_Cell.h"
#include "save/records/board/SaveData_FogMap.h"

#include <vector>

namespace game {

struct SaveData_Board {
    std::vector<SaveData_Cell> m_cellsData;
    SaveData_FogMap m_fogMapData;

    FIELDS_NAMED(SaveData_Board, (m_cellsData, "0"), (m_fogMapData, "1"))
};

} // namespace game
