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

    FIELDS_NAMED(SaveData_Level, (m_currentPoints, "0"), (m_boardData, "1"), (m_drawnObjectsData, "2"),
                 (m_cameraData, "3"))

    // Of the level that is being built; none when it begins afresh.
    static inline std::unique_ptr<SaveData_Level> CurrentLoadedData;
};

} // namespace game
