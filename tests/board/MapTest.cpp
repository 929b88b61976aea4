#include "tests/board/BoardFixture.h"

#include "board/grid/TiledTile.h"
#include "engine/base/Errors.h"
#include "engine/base/Text.h"

#include <gmock/gmock.h>

using namespace game;
using ::testing::HasSubstr;

class MapTest : public BoardFixture {
protected:
    // What is wrong with the map, or nothing.
    static std::string FaultsOf(const std::string& text) {
        drawn_map::WriteMap("Faulty", text);
        try {
            MapData("Faulty");
            return "";
        } catch (const engine::FormatError& error) {
            return error.what();
        }
    }
};

TEST_F(MapTest, FaultsAreNamedByFileAndLine) {
    const std::string good = drawn_map::MapText({{"Ground", {"##", "##"}}, {"Entities", {"g.", ".."}}});
    ASSERT_EQ(FaultsOf(good), "");
    const struct {
        std::string from, to, fault;
    } cases[] = {
        {"name=\"Death\" width=\"2\"", "name=\"Death\" width=\"3\"",
         "Faulty.tmx:8: Found a layer size mismatch"},
        {"gid=\"104\"", "gid=\"99999\"",
         "Faulty.tmx:10: Trying to access tile ID [99999] that doesn't exist"},
        {"gid=\"104\"", "gid=\"2147483752\"", "Faulty.tmx:10: "}, // turned in the editor
        {"name=\"Fog\"", "name=\"Smoke\"", "Faulty.tmx:1: the layer \"Fog\" is missing"},
        {"Land.tsx", "Runes.tsx", "Faulty.tmx:2: the tile set \"Runes\" can't be read"},
        {"<data>", "<data encoding=\"csv\">", "Faulty.tmx:3: save the map with the tile layer format XML"},
        {"</map>", "", "Faulty.tmx:"},
    };
    for (const auto& [from, to, fault] : cases) {
        const std::string text = engine::ReplaceAll(good, from, to);
        EXPECT_THAT(FaultsOf(text), HasSubstr(fault)) << from << " -> " << to;
    }
    EXPECT_THROW(MapData("NoSuchMap"), engine::FormatError);
}

TEST_F(MapTest, LayersAreReadFromTheTopAndMapsLaidOverEachOther) {
    const std::string base = drawn_map::MapText({{"Ground", {"###", "##."}}, {"Entities", {"gh.", "i+."}}});
    drawn_map::WriteMap("Base", engine::ReplaceAll(base, "</map>", R"(<properties>
<property name="additiveMaps" value=",Missing,More"/></properties></map>)"));
    drawn_map::WriteMap("More",
                        drawn_map::MapText({{"Ground", {"...", "..#"}}, {"Entities", {"..k", "k.k"}}}));
    const MapData map("Base");
    std::string entities;
    for (int y = 1; y >= 0; --y)
        for (int x = 0; x < 3; ++x) {
            const TiledTile* tile = map.GetTile(MapTileLayerID::Entities, x, y);
            entities += tile ? tile->Prefab.back() : '.';
        }
    EXPECT_EQ(entities, "ghki.k");
    EXPECT_TRUE(map.GetTile(MapTileLayerID::Ground, 2, 0));
    EXPECT_THAT(
        LogText(),
        HasSubstr("conflicts with a tile in the destination on the Entities layer at location (0, 0)"));
}

TEST_F(MapTest, ATileSetThatHasGrownTakesNoNumberOfTheNext) {
    engine::Files::Write(engine::Files::ContentFolder() / "maps/Walls.tsx",
                         R"(<tileset name="Walls" tilewidth="1" tileheight="1"><image width="8" height="1"/>
<tile id="0"><properties><property name="prefab" value="Wall"/></properties></tile></tileset>)");
    constexpr const char* k_land = "source=\"Land.tsx\"/>"; // 128 tiles from number 1
    drawn_map::WriteMap(
        "Old", engine::ReplaceAll(drawn_map::MapText({{"Ground", {"##"}}, {"Entities", {"gh"}}}), k_land,
                                  std::string(k_land) + R"(<tileset firstgid="105" source="Walls.tsx"/>)"));
    const MapData map("Old");
    EXPECT_EQ(map.GetTile(MapTileLayerID::Entities, 0, 0)->Prefab, "Kind_g");
    EXPECT_EQ(map.GetTile(MapTileLayerID::Entities, 1, 0)->Prefab, "Wall");
}
