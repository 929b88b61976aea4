#include "levels/FogMap.h"

#include "board/grid/TiledTile.h"
#include "levels/Component_FogArea.h"
#include "levels/MapData.h"

namespace game {

FogMap::FogMap(const MapData& map) : m_width(map.WidthInCells()), m_height(map.HeightInCells()) {
    for (int x = 0; x < m_width; ++x)
        for (int y = 0; y < m_height; ++y) {
            const TiledTile* tile = map.GetTile(MapTileLayerID::Fog, x, y);
            m_groups.push_back(tile ? tile->FogGroup : FogGroupID::NONE);
        }
}

FogGroupID FogMap::GroupAt(int x, int y) const {
    const bool inside = x >= 0 && y >= 0 && x < m_width && y < m_height;
    return inside ? m_groups[std::size_t(x * m_height + y)] : FogGroupID::NONE;
}

} // namespace game
