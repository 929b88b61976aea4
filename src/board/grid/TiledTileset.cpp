/*
 * Loads a tile set from its XML file into tiles kept by ID, and holds each loaded set for the rest
 * of the run. GetTileset constructs a set on the first request for its name; the constructor
 * checks the picture and tile size, reads the tiles through ReadTile and, for the set named
 * "Land", adds the land table's dead levels. A malformed file ends in an exception that GetTileset
 * turns into a message and null, while an odd property only brings a message or a default.
 */
#include "board/grid/TiledTileset.h"

#include "beings/land/DeadLevel.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "levels/data/LoadedXmlData.h"
#include "ui/GuiManager.h"

#include <memory>

namespace game {

TiledTileset::TiledTileset(const std::string& name) : m_id(name) {
    const LoadedXmlData file("Levels/" + name);
    const pugi::xml_node tileset = file.Root();
    const pugi::xml_node image = tileset.child("image");
    const int tileWidth = tileset.attribute("tilewidth").as_int(),
              tileHeight = tileset.attribute("tileheight").as_int();
    if (std::string(tileset.name()) != "tileset" || tileWidth < 1 || tileHeight < 1 || !image)
        throw engine::FormatError(file.PlaceOf(tileset) + ": not a tile set with a tile size and one image");
    // Integer division counts whole tiles only: a picture of 130 by 64 with tiles of 64 by 64 has
    // 2 * 1 = 2 slots. The check above keeps zero out of the divisors.
    m_numTileSlots =
        (image.attribute("width").as_int() / tileWidth) * (image.attribute("height").as_int() / tileHeight);
    for (const pugi::xml_node tile : tileset.children("tile")) {
        const TiledTile read = ReadTile(file, tile);
        m_tiles.Set(read.ID, read);
    }
    // Comes after the loop, because Set stores a whole tile and would replace a dead level written
    // earlier.
    if (m_id == "Land") AddLandData();
}

TiledTile TiledTileset::ReadTile(const LoadedXmlData& file, pugi::xml_node element) const {
    TiledTile tile;
    tile.ID = element.attribute("id").as_int();
    // A tile without properties gives an empty node here, so the loop doesn't run and the defaults
    // of TiledTile stay.
    for (const pugi::xml_node property : element.child("properties").children("property")) {
        const std::string name = property.attribute("name").value(),
                          value = property.attribute("value").value();
        const auto report = [&](const std::string& what) {
            GuiManager::ErrorMessage(file.PlaceOf(property) + ": " + what);
        };
        if (name == "prefab") {
            tile.Prefab = value;
        } else if (name == "zone") {
            tile.ZoneIndex = engine::ParseNumber<int>(value).value_or(0);
        } else if (name == "Fog" || name == "KeyObject") {
            const auto group = engine::EnumParse<FogGroupID>(value);
            if (!group) report("there is no fog group \"" + value + "\"");
            tile.FogGroup = group.value_or(FogGroupID::NONE);
        } else if (name == "IsFiller") {
            tile.IsFiller = true;
        } else if (name == "decor") {
            tile.IsDecor = engine::ParseBool(value).value_or(false);
        } else if (name == "cameraStart") {
            tile.IsStartingCameraLocation = true;
        } else if (name != "order" && name != "event") {
            // Reached for names that no case above takes; "order" and "event" are passed over in
            // silence.
            report("Unhandled property in TMX tile: " + name);
        }
    }
    return tile;
}

ENUM(Data_Tiles_Land, int, Tile_ID = 0, Dead_Level, Dead_Saturation, Dead_Brightness, Dead_HP, Revival_Score)

// The land table says how dead a tile is.
void TiledTileset::AddLandData() {
    using Column = Data_Tiles_Land;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Tiles_Land>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Column::Tile_ID)) continue;
        TiledTile& tile = m_tiles[row[Column::Tile_ID].Int32()];
        // A tile with no element in the file hasn't been given its ID by ReadTile.
        tile.ID = row[Column::Tile_ID].Int32();
        tile.DeadLevelValue = row[Column::Dead_Level].Int32();
        if (tile.DeadLevelValue >= 1)
            DeadLevel::Add({.Level = tile.DeadLevelValue,
                            .HP = row[Column::Dead_HP].Int32(),
                            .DeadSaturation = row[Column::Dead_Saturation].Float(),
                            .DeadBrightness = row[Column::Dead_Brightness].Float(),
                            .RevivalScore = row[Column::Revival_Score].Int32()});
    }
}

const TiledTileset* TilesetManager::GetTileset(const std::string& name) {
    static engine::OrderedMap<std::string, std::unique_ptr<TiledTileset>> tilesets;
    if (const auto* known = tilesets.Find(name)) return known->get();
    try {
        // A constructor that throws does so before Set is reached, so a failed load leaves no
        // entry.
        return tilesets.Set(name, std::make_unique<TiledTileset>(name)).get();
    } catch (const engine::Error& error) {
        GuiManager::ErrorMessage("Error trying to load TiledTileset file: \nLevels/" + name + "\n" +
                                 error.what());
        return nullptr;
    }
}

} // namespace game
