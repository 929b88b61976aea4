#include "levels/FogMap.h"

#include "board/grid/TiledTile.h"
#include "engine/base/Pending.h"
#include "levels/Component_FogArea.h"
#include "levels/MapData.h"
#include "save/records/SaveData_FogMap.h"

namespace game {

FogMap::FogMap(const MapData& map, const std::vector<bool>& squaresWithSaveData)
    : m_width(map.WidthInCells()), m_height(map.HeightInCells()) {
    for (int x = 0; x < m_width; ++x)
        for (int y = 0; y < m_height; ++y) {
            const TiledTile* tile = map.GetTile(MapTileLayerID::Fog, x, y);
            const bool isFogged = tile && !squaresWithSaveData[m_groups.size()];
            if (isFogged) PENDING("fog hides land, but can't be seen or opened");
            m_groups.push_back(isFogged ? tile->FogGroup : FogGroupID::NONE);
        }
}

SaveData_FogMap FogMap::GetSaveDataObject() const {
    SaveData_FogMap saved;
    for (int x = 0; x < m_width; ++x) {
        const auto column = m_groups.begin() + x * m_height;
        saved.m_fogGroupIDMap.emplace_back(column, column + m_height);
    }
    return saved;
}

FogGroupID FogMap::GroupAt(int x, int y) const {
    const bool inside = x >= 0 && y >= 0 && x < m_width && y < m_height;
    return inside ? m_groups[std::size_t(x * m_height + y)] : FogGroupID::NONE;
}

} // namespace game
