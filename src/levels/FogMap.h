#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/object/Ref.h"
#include "levels/FogGroupID.h"

#include <vector>

namespace game {

class Component_FogArea;
class MapData;
struct SaveData_FogMap;

// Which squares lie under fog. There is no land there until the fog opens.
class FogMap {
public:
    // Squares on which the save knows land have been opened before.
    FogMap(const MapData& map, const std::vector<bool>& squaresWithSaveData);

    FogGroupID GroupAt(int x, int y) const; // NONE outside the map
    bool IsClearAt(int x, int y) const { return GroupAt(x, y) == FogGroupID::NONE; }
    bool FoggedAt(int x, int y) const { return !IsClearAt(x, y); }
    SaveData_FogMap GetSaveDataObject() const;
    const engine::OrderedMap<FogGroupID, engine::Ref<Component_FogArea>>& FogAreas() const {
        return m_fogAreas;
    }

private:
    int m_width, m_height;
    std::vector<FogGroupID> m_groups; // column by column
    engine::OrderedMap<FogGroupID, engine::Ref<Component_FogArea>> m_fogAreas;
};

} // namespace game
