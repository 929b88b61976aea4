#include "levels/MapData.h"

namespace game {

const TiledTile* MapData::GetTile(MapTileLayerID layer, int x, int y) const {
    if (layer == MapTileLayerID::Zones) return nullptr;
    return m_layers[std::size_t(layer)][std::size_t(x * m_heightInCells + y)];
}

const std::vector<IntCoordinate2D>* MapData::TryGetZoneCoordinates(int zone) const { return m_zones.Find(zone); }

int MapData::GetZoneIdFromCoordinates(int x, int y) const {
    for (const auto& [zone, squares] : m_zones)
        for (const IntCoordinate2D& square : squares)
            if (square == IntCoordinate2D{x, y}) return zone;
    return 0;
}

std::vector<int> MapData::GetZoneIds() const {
    std::vector<int> ids;
    for (const auto& [zone, squares] : m_zones) ids.push_back(zone);
    return ids;
}

} // namespace game
