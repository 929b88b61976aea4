#pragma once

#include "board/grid/IntCoordinate2D.h"
#include "engine/base/OrderedMap.h"
#include "levels/data/LevelData.h"
#include "levels/data/MapTileLayerID.h"

#include <array>
#include <string>
#include <vector>

namespace game {

struct TiledTile;

// A level's map as drawn in the map editor: layers of tiles. x runs from the left, y from the bottom.
class MapData {
public:
    // Reads "Levels/" + name. Throws a FormatError that lists every fault with file and line.
    // Tiles of the maps that its property "additiveMaps" names go where this one has none; their faults are
    // only reported.
    explicit MapData(const std::string& name, EventTypeID levelType = EventTypeID::NONE);

    int WidthInCells() const { return m_widthInCells; }
    int HeightInCells() const { return m_heightInCells; }
    // Null where the layer has none.
    const TiledTile* GetTile(MapTileLayerID layer, int x, int y) const;

    // Only maps of the dragon house have zones.
    const std::vector<IntCoordinate2D>* TryGetZoneCoordinates(int zone) const;
    int GetZoneIdFromCoordinates(int x, int y) const; // 0 is none
    std::vector<int> GetZoneIds() const;

private:
    class Reader;
    using Grid = std::vector<const TiledTile*>; // column by column

    MapData() = default;
    void Add(const std::string& additiveMap);
    std::size_t Index(int x, int y) const {
        return std::size_t(x) * std::size_t(m_heightInCells) + std::size_t(y);
    }

    int m_widthInCells = 0, m_heightInCells = 0;
    std::array<Grid, 5> m_layers; // all but the zones, by MapTileLayerID
    engine::OrderedMap<int, std::vector<IntCoordinate2D>> m_zones;
};

} // namespace game
