/*
 * Turns pictures made of letters into map files and loads boards from them. The constructor writes
 * the tileset, in which a tile's number is its letter's code, and creates the Game. WriteMap
 * writes the layers by the same numbers, Load gives the new level to the Game before it builds the
 * board, and Kind registers the object kinds that letters in Entities and in Put refer to.
 */
#include "tests/board/BoardFixture.h"

#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelData.h"
#include "levels/MapData.h"

using namespace game;

// Local tile ids are the letters' codes.
static std::string TilesetText() {
    // 128 tiles of size 1 side by side give one number for each ASCII code.
    std::string text = R"(<tileset name="Letters" tilewidth="1" tileheight="1"><image width="128" height="1"/>)";
    const auto tile = [&](char letter, const std::string& property, const std::string& value) {
        text += fmt::format("\n<tile id=\"{}\"><properties><property name=\"{}\" value=\"{}\"/></properties></tile>",
                            int(letter), property, value);
    };
    tile('#', "prefab", "Ground");
    tile('+', "IsFiller", "x");
    tile('c', "cameraStart", "x");
    for (char group = 'A'; group <= 'F'; ++group) tile(group, "Fog", std::string(1, group));
    for (char kind = 'g'; kind <= 'z'; ++kind) tile(kind, "prefab", std::string("Kind_") + kind);
    return text + "\n</tileset>";
}

BoardFixture::BoardFixture() {
    engine::Template::Define("Ground", {{"components", {{"Cell", nlohmann::ordered_json::object()}}}});
    engine::Files::SetContentFolder(DataFolder());
    engine::Files::Write(DataFolder() / "maps/Letters.tsx", TilesetText());
    engine::Object::Create("Game")->Add<Game>();
}

MatchObjectDefinition& BoardFixture::Kind(char letter, int width, int height) {
    auto kind = std::make_shared<MatchObjectDefinition>();
    // This must be the name that the tileset gives the letter, since it ties the tile, the
    // template and the definition together.
    kind->PrefabName = std::string("Kind_") + letter;
    kind->WidthInTiles = width;
    kind->HeightInTiles = height;
    kind->Selectable = kind->Draggable = true;
    engine::Template::Define(kind->PrefabName, {{"components", {{"DrawnObject", nlohmann::ordered_json::object()}}}});
    MatchObjectDefinition::AddDefinitionToDictionary(kind);
    return *kind;
}

std::string BoardFixture::WriteMap(const Layers& layers) {
    std::string text = "<map>\n<tileset firstgid=\"1\" source=\"Letters.tsx\"/>";
    const Picture& ground = layers.at("Ground");
    for (const char* name : {"Ground", "Death", "Entities", "Fog", "Keys"}) {
        // The other layers take their size from Ground too, so their pictures must be as large,
        // and Ground needs at least one row.
        text += fmt::format("\n<layer name=\"{}\" width=\"{}\" height=\"{}\"><data>", name, ground[0].size(), ground.size());
        // The gid is one more than the tile id because firstgid is 1: '#' has code 35 and becomes
        // 36. A dot is 0, no tile, and a layer that isn't drawn stays empty.
        if (layers.contains(name))
            for (const std::string& row : layers.at(name))
                for (const char letter : row) text += fmt::format("\n<tile gid=\"{}\"/>", letter == '.' ? 0 : letter + 1);
        text += "</data></layer>";
    }
    text += "\n</map>";
    engine::Files::Write(DataFolder() / "maps/Test.tmx", text);
    return text;
}

Board& BoardFixture::Load(const Layers& layers) {
    WriteMap(layers);
    auto data = std::make_shared<LevelData>();
    data->LevelID = "Test";
    auto level = std::make_unique<Level>(data);
    // The reference is taken before the pointer is moved away; the Level itself stays where it is,
    // owned by the Game.
    Level& owner = *level;
    Game::Instance()->SetLevel(std::move(level));
    Board* board = engine::Object::Create("Board")->Add<Board>();
    board->LoadNewBoard(owner, std::make_unique<MapData>("Test"));
    return *board;
}

Board& BoardFixture::Load(int width, int height) {
    return Load({{"Ground", Picture(std::size_t(height), std::string(std::size_t(width), '#'))}});
}

DrawnObject& BoardFixture::Put(char kind, int x, int y) {
    const MatchObjectDefinition& definition = *MatchObjectDefinition::Find(std::string("Kind_") + kind);
    return *definition.CreateInMetaCell(MetaCell(x, y, definition), true, ItemSource::Untracked, false);
}
