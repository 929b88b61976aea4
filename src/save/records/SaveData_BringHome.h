#pragma once

#include "save/records/board/SaveData_DrawnObject.h"

namespace game {

// What waits for the player to open a level: rewards, and objects taken along.
struct SaveData_BringHome {
    std::vector<SaveData_DrawnObject> m_drawnObjectsData;

    FIELDS_NAMED(SaveData_BringHome, (m_drawnObjectsData, "0"))
};

} // namespace game
