#pragma once

#include "save/records/board/SaveData_DeathComponent.h"

#include <optional>
#include <string>

namespace game {

struct SaveData_Cell {
    static constexpr int k_binaryFormat = 2;

    int m_xIndex = 0, m_yIndex = 0;
    std::optional<SaveData_DeathComponent> m_deathSaveData;
    // Only keyholes have the rest.
    std::optional<bool> m_isKeyhole, m_isUnlocked;
    std::optional<std::string> m_keyedFogGroupIdName, m_keyObjectPrefabName;

    FIELDS_NAMED(SaveData_Cell, (m_xIndex, "0"), (m_yIndex, "1"), (m_deathSaveData, "2"), (m_isKeyhole, "3"),
                 (m_isUnlocked, "4"), (m_keyedFogGroupIdName, "5"), (m_keyObjectPrefabName, "6"))
};

} // namespace game
