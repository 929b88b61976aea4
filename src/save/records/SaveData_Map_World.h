#pragma once

#include "save/records/board/SaveData_Camera.h"

#include <optional>
#include <string>

namespace game {

struct SaveData_Map_World {
    static constexpr const char* FileID = "_WorldMap";

    std::optional<SaveData_Camera> m_cameraData;
    std::string m_mostRecentLevelID;

    FIELDS_NAMED(SaveData_Map_World, (m_cameraData, "0"), (m_mostRecentLevelID, "1"))
};

} // namespace game
