/*
 * Plain data: a list of cells, and one fog map beside it.
 */
#pragma once

#include "save/records/SaveData_Cell.h"
#include "save/records/SaveData_FogMap.h"

#include <vector>

namespace game {

struct SaveData_Board {
    std::vector<SaveData_Cell> m_cellsData;
    SaveData_FogMap m_fogMapData;
};

} // namespace game
