#pragma once

#include "save/records/SaveData_Board.h"
#include "save/records/SaveData_Camera.h"
#include "save/records/SaveData_DrawnObject.h"

#include <memory>
#include <vector>

namespace game {

struct SaveData_Level {
    int m_currentPoints = 0;
    SaveData_Board m_boardData;
    std::vector<SaveData_DrawnObject> m_drawnObjectsData;
    SaveData_Camera m_cameraData;

    // Of the level that is being built; none when it begins afresh.
    static inline std::unique_ptr<SaveData_Level> CurrentLoadedData;
};

} // namespace game
