/*
 * Plain data for one cell, with its two indexes.
 */
#pragma once

#include "save/records/SaveData_DeathComponent.h"

#include <string>

namespace game {

struct SaveData_Cell {
    int m_xIndex = 0, m_yIndex = 0;
    // The component below is held by value, so it is there even when this is false.
    bool m_exists_deathComponent = false;
    SaveData_DeathComponent m_deathSaveData;
    bool m_isKeyhole = false, m_isUnlocked = false;
    std::string m_keyedFogGroupIdName;
    std::string m_keyObjectPrefabName;
};

} // namespace game
