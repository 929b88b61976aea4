#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

namespace game {

// What the player knows of the kinds of objects, by their names.
struct SaveData_ObjectDefState {
    static constexpr const char* FileID = "_ObjectDefState";

    std::vector<std::string> m_discoveredItems, m_justDiscoveredItems;
    std::vector<std::string> m_everTappedForTapArrows;

    FIELDS_NAMED(SaveData_ObjectDefState, (m_discoveredItems, "0"), (m_justDiscoveredItems, "1"),
                 (m_everTappedForTapArrows, "2"))

    static SaveData_ObjectDefState GetSaveDataObject(); // as it is now
    void InitObjectDefStateFromSaveData() const;
};

} // namespace game
