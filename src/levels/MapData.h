#pragma once

#include "board/grid/IntCoordinate2D.h"
#include "engine/base/OrderedMap.h"
#include "levels/LevelData.h"
#include "levels/MapTileLayerID.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct TiledTile;

// A level's map: its layers of tiles, as drawn in the map editor. x runs from the left, y from the bottom.
class MapData {
public:
    // Reads "Levels/" + name. Throws MapError, which names every fault with its file and line.
    // Other maps can be laid over it: their tiles go where it has none.
    explicit MapData(const std::string& levelName, EventTypeID levelType = EventTypeID::NONE,
                     const std::vector<std::string>& additiveMaps = {});

    int WidthInCells() const { return m_widthInCells; }
    int HeightInCells() const { return m_heightInCells; }
    const TiledTile* GetTile(MapTileLayerID layer, int x, int y) const; // null where there is none

    // Only maps of the dragon house have zones.
    const std::vector<IntCoordinate2D>* TryGetZoneCoordinates(int zone) const;
    int GetZoneIdFromCoordinates(int x, int y) const; // 0 is none
    std::vector<int> GetZoneIds() const;

private:
    struct Reader;
    using Grid = std::vector<const TiledTile*>; // column by column

    int m_widthInCells = 0, m_heightInCells = 0;
    std::array<Grid, 5> m_layers; // by MapTileLayerID; zones have no grid
    engine::OrderedMap<int, std::vector<IntCoordinate2D>> m_zones;
};

} // namespace game
