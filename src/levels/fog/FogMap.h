#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Ref.h"
#include "levels/fog/FogGroupID.h"

#include <vector>

namespace game {

class Component_FogArea;
class MapData;
struct SaveData_FogMap;

// Which squares lie under fog. There is no land there until the fog opens.
class FogMap {
public:
    // A saved level brings its own fog, mended where the map has changed since. Squares on which the save
    // knows land have been opened before.
    FogMap(const MapData& map, const std::vector<bool>& squaresWithSaveData, const SaveData_FogMap* saved);
    void FinishInitialization(const engine::SpritePtr& clouds); // makes the clouds
    void SetVisibilityOfFogUI();                                // once the land is there

    FogGroupID GroupAt(int x, int y) const; // NONE outside the map
    bool IsClearAt(int x, int y) const { return GroupAt(x, y) == FogGroupID::NONE; }
    bool FoggedAt(int x, int y) const { return !IsClearAt(x, y); }
    int CountAliveFoggedCells(const MapData& map) const; // land that will live when its fog opens
    void ClearAt(int x, int y);
    SaveData_FogMap GetSaveDataObject() const;

    using Areas = engine::OrderedMap<FogGroupID, engine::Ref<Component_FogArea>>;
    const Areas& FogAreas() const { return m_fogAreas; }   // those that haven't opened completely
    Component_FogArea* GetFogArea(FogGroupID group) const; // null: there is none, or it is open
    void RemoveFogArea(FogGroupID group) { m_fogAreas.Erase(group); }

private:
    std::size_t Index(int x, int y) const { return std::size_t(x * m_height + y); }
    void TakeFromSave(const SaveData_FogMap& saved);
    void MendWhatTheSaveDidntKnow(const MapData& map, const std::vector<bool>& squaresWithSaveData);
    Component_FogArea* AreaOf(FogGroupID group);

    int m_width, m_height;
    std::vector<FogGroupID> m_groups; // column by column
    Areas m_fogAreas;
};

} // namespace game
