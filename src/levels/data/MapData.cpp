#include "levels/data/MapData.h"

#include "board/grid/TiledTileset.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"
#include "levels/data/LoadedXmlData.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <limits>

namespace game {

// Reads one file into a map and gathers what is wrong with it.
class MapData::Reader {
public:
    Reader(MapData& map, const std::string& name, bool withZones)
        : m_map(map), m_file("Levels/" + name), m_withZones(withZones) {
        if (std::string(m_file.Root().name()) != "map") Fault(m_file.Root(), "this isn't a map");
        for (const pugi::xml_node element : m_file.Root().children("tileset")) ReadTileset(element);
        for (const pugi::xml_node element : m_file.Root().children("layer")) ReadLayer(element);
    }

    void DemandAllLayers() {
        for (const MapTileLayerID layer : engine::EnumValues<MapTileLayerID>())
            if (!IsSkipped(engine::EnumName(layer)) &&
                !std::count(m_layersRead.begin(), m_layersRead.end(), layer))
                Fault(m_file.Root(), fmt::format("the layer \"{}\" is missing", engine::EnumName(layer)));
    }
    const std::vector<std::string>& Faults() const { return m_faults; }
    std::vector<std::string> AdditiveMaps() const {
        const auto property =
            m_file.Root().child("properties").find_child_by_attribute("name", "additiveMaps");
        return engine::Split(property.attribute("value").value(), ',');
    }

private:
    struct Source {
        const TiledTileset* tileset;
        int firstGid;
    };

    void Fault(pugi::xml_node element, const std::string& what) {
        m_faults.push_back(m_file.PlaceOf(element) + ": " + what);
    }
    bool IsSkipped(const std::string& name) const { return name == "Zones" && !m_withZones; }

    void ReadTileset(pugi::xml_node element) {
        const std::string source = element.attribute("source").value();
        const std::string name = std::filesystem::path(source).stem().string();
        if (source.empty()) return Fault(element, "tile sets must be files of their own");
        if (IsSkipped(name)) return;
        const TiledTileset* tileset = TilesetManager::GetTileset(name);
        if (!tileset) return Fault(element, fmt::format("the tile set \"{}\" can't be read", name));
        for (const Source& known : m_sources)
            if (known.tileset == tileset)
                return Fault(element, fmt::format("the tile set \"{}\" stands twice", name));
        m_sources.push_back({tileset, element.attribute("firstgid").as_int()});
    }

    void ReadLayer(pugi::xml_node element) {
        const std::string name = element.attribute("name").value();
        if (IsSkipped(name)) return;
        const auto layer = engine::EnumParse<MapTileLayerID>(name);
        if (!layer) return Fault(element, fmt::format("there is no layer \"{}\"", name));
        const int width = element.attribute("width").as_int(), height = element.attribute("height").as_int();
        if (m_layersRead.empty() && !SetSize(width, height)) return Fault(element, "the map has no size");
        if (width != m_map.m_widthInCells || height != m_map.m_heightInCells)
            return Fault(
                element,
                fmt::format("Found a layer size mismatch. We expect that all layers cover the entire "
                            "map. Mismatch sizes: ({}, {}) != ({}, {})",
                            width, height, m_map.m_widthInCells, m_map.m_heightInCells));
        m_layersRead.push_back(*layer);

        const pugi::xml_node data = element.child("data");
        if (*data.attribute("encoding").value())
            return Fault(data, "save the map with the tile layer format XML; this is " +
                                   std::string(data.attribute("encoding").value()));
        int count = 0;
        for (const pugi::xml_node tile : data.children("tile")) {
            // The first row of the file is the top one.
            const int x = count % width, y = height - 1 - count / width;
            if (++count > width * height) return Fault(tile, "the layer has more tiles than squares");
            ReadTile(tile, *layer, name, x, y);
        }
        if (count > 0 && count < width * height) Fault(data, "the layer has fewer tiles than squares");
    }

    bool SetSize(int width, int height) {
        constexpr int k_largest = 1000; // far beyond any level
        if (width < 1 || height < 1 || width > k_largest || height > k_largest) return false;
        m_map.m_widthInCells = width;
        m_map.m_heightInCells = height;
        for (Grid& grid : m_map.m_layers) grid.assign(std::size_t(width) * std::size_t(height), nullptr);
        return true;
    }

    void ReadTile(pugi::xml_node element, MapTileLayerID layer, const std::string& layerName, int x, int y) {
        const unsigned gid = element.attribute("gid").as_uint();
        if (gid == 0) return;
        const TiledTile* tile = FindTile(gid);
        if (!tile)
            return Fault(
                element,
                fmt::format(
                    "Trying to access tile ID [{}] that doesn't exist. For map layer: {} at cell [{}, {}]",
                    gid, layerName, x, y));
        if (tile->IsFiller) return;
        if (layer == MapTileLayerID::Zones)
            m_map.m_zones[tile->ZoneIndex].push_back({x, y});
        else
            m_map.m_layers[std::size_t(layer)][m_map.Index(x, y)] = tile;
    }

    // The set that begins last before the number has the tile, however far the one before it has grown since.
    const TiledTile* FindTile(unsigned gid) const {
        if (gid > unsigned(std::numeric_limits<int>::max())) return nullptr; // turned in the editor
        const Source* owner = nullptr;
        for (const Source& source : m_sources)
            if (source.firstGid <= int(gid) && (!owner || source.firstGid > owner->firstGid)) owner = &source;
        const int id = owner ? int(gid) - owner->firstGid : 0;
        return owner && id < owner->tileset->NumTileSlots() ? owner->tileset->Find(id) : nullptr;
    }

    MapData& m_map;
    LoadedXmlData m_file;
    bool m_withZones;
    std::vector<Source> m_sources;
    std::vector<MapTileLayerID> m_layersRead;
    std::vector<std::string> m_faults;
};

MapData::MapData(const std::string& name, EventTypeID levelType) {
    Reader reader(*this, name, levelType == EventTypeID::DragonHouse);
    reader.DemandAllLayers();
    if (!reader.Faults().empty())
        throw engine::FormatError(fmt::format("{}", fmt::join(reader.Faults(), "\n")));
    for (const std::string& additive : reader.AdditiveMaps())
        if (!additive.empty()) Add(additive);
}

static void ReportConflict(const std::string& map, MapTileLayerID layer, int x, int y) {
    GuiManager::ErrorMessage(fmt::format("Additive map {} has a tile that conflicts with a tile in the "
                                         "destination on the {} layer at location ({}, {})",
                                         map, engine::EnumName(layer), x, y));
}

void MapData::Add(const std::string& name) {
    MapData other;
    try {
        const Reader reader(other, name, false);
        for (const std::string& fault : reader.Faults()) GuiManager::ErrorMessage(fault);
    } catch (const engine::Error& error) {
        return GuiManager::ErrorMessage(error.what());
    }
    if (other.m_widthInCells != m_widthInCells || other.m_heightInCells != m_heightInCells)
        return GuiManager::ErrorMessage(
            fmt::format("Error loading additive map file {}. Dimensions of ({}, {}) do not "
                        "match base map file dimensions of ({}, {})",
                        name, other.m_widthInCells, other.m_heightInCells, m_widthInCells, m_heightInCells));
    for (std::size_t layer = 0; layer < m_layers.size(); ++layer)
        for (int x = 0; x < m_widthInCells; ++x)
            for (int y = 0; y < m_heightInCells; ++y) {
                const TiledTile* tile = other.m_layers[layer][Index(x, y)];
                const TiledTile*& own = m_layers[layer][Index(x, y)];
                if (tile && own) ReportConflict(name, MapTileLayerID(layer), x, y);
                if (!own) own = tile;
            }
}

const TiledTile* MapData::GetTile(MapTileLayerID layer, int x, int y) const {
    return layer == MapTileLayerID::Zones ? nullptr : m_layers[std::size_t(layer)][Index(x, y)];
}

const std::vector<IntCoordinate2D>* MapData::TryGetZoneCoordinates(int zone) const {
    return m_zones.Find(zone);
}

int MapData::GetZoneIdFromCoordinates(int x, int y) const {
    for (const auto& [zone, squares] : m_zones)
        if (std::count(squares.begin(), squares.end(), IntCoordinate2D{x, y})) return zone;
    return 0;
}

std::vector<int> MapData::GetZoneIds() const {
    std::vector<int> ids;
    for (const auto& [zone, squares] : m_zones) ids.push_back(zone);
    return ids;
}

} // namespace game
