#pragma once

#include "board/grid/TiledTile.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace pugi {
class xml_node;
}

namespace game {

class LoadedXmlData;

// The tiles that maps are drawn with.
class TiledTileset {
public:
    // Reads "Levels/" + name. Throws FormatError.
    explicit TiledTileset(const std::string& name);

    const std::string& ID() const { return m_id; }
    int NumTileSlots() const { return m_numTileSlots; } // places in its picture, used or not
    const TiledTile* Find(int localId) const { return m_tiles.Find(localId); }

private:
    TiledTile ReadTile(const LoadedXmlData& file, pugi::xml_node element) const;
    void AddLandData();

    std::string m_id;
    int m_numTileSlots = 0;
    engine::OrderedMap<int, TiledTile> m_tiles;
};

namespace TilesetManager {

// Read when first asked for, and kept. Null, and a report, when it can't be read; the next call tries again.
const TiledTileset* GetTileset(const std::string& name);

} // namespace TilesetManager
} // namespace game
