#pragma once

#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/MapData.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// Level maps drawn with letters: a picture for each layer, the top row first.
//   Ground    # land                     Death  1 to 9: how dead; c: camera start
//   Entities  g to z: "Kind_g" and so on, + covered by another        Fog  A to F
namespace drawn_map {

using Picture = std::vector<std::string>;
using Layers = std::map<std::string, Picture>;

inline Picture AllLand(int width, int height) {
    return Picture(std::size_t(height), std::string(std::size_t(width), '#'));
}

// Land tiles that are numbered by their letters' codes. Dead level 1 has 10 HP and 1 point, 2 has 20 and 2
// ...
inline void WriteTileset() {
    std::string table = "Tile_ID,Dead_Level,Dead_Saturation,Dead_Brightness,Dead_HP,Revival_Score";
    for (int level = 1; level <= 9; ++level)
        table += fmt::format("\n{},{},0.2,0.6,{},{}", '0' + level, level, level * 10, level);
    engine::Files::Write(engine::Files::ContentFolder() / "tables/_Data_Tiles_Land.csv", table);

    std::string text = R"(<tileset name="Land" tilewidth="1" tileheight="1"><image width="128" height="1"/>)";
    const auto tile = [&](char letter, const std::string& property, const std::string& value) {
        text += fmt::format(
            "\n<tile id=\"{}\"><properties><property name=\"{}\" value=\"{}\"/></properties></tile>",
            int(letter), property, value);
    };
    tile('#', "prefab", "Ground");
    tile('+', "IsFiller", "x");
    tile('c', "cameraStart", "x");
    for (char group = 'A'; group <= 'F'; ++group) tile(group, "Fog", std::string(1, group));
    for (char kind = 'g'; kind <= 'z'; ++kind) tile(kind, "prefab", std::string("Kind_") + kind);
    engine::Files::Write(engine::Files::ContentFolder() / "maps/Land.tsx", text + "\n</tileset>");
}

inline std::string MapText(const Layers& layers) {
    std::string text = "<map>\n<tileset firstgid=\"1\" source=\"Land.tsx\"/>";
    const Picture& ground = layers.at("Ground");
    for (const char* name : {"Ground", "Death", "Entities", "Fog", "Keys"}) {
        text += fmt::format("\n<layer name=\"{}\" width=\"{}\" height=\"{}\"><data>", name, ground[0].size(),
                            ground.size());
        if (layers.contains(name))
            for (const std::string& row : layers.at(name))
                for (const char letter : row)
                    text += fmt::format("\n<tile gid=\"{}\"/>", letter == '.' ? 0 : letter + 1);
        text += "</data></layer>";
    }
    return text + "\n</map>";
}

inline void WriteMap(const std::string& name, const std::string& text) {
    // Tests that run at once would write over each other's map.
    if (engine::Files::ContentFolder() != engine::Files::DataFolder())
        throw std::logic_error("draw the map before the shipped content is read");
    engine::Files::Write(engine::Files::ContentFolder() / "maps" / (name + ".tmx"), text);
}

// Content and session for boards in a folder of their own.
inline void Begin(const std::filesystem::path& folder) {
    engine::Files::SetContentFolder(folder);
    WriteTileset();
    engine::Template::Define("Ground", {{"components", {{"Cell", nlohmann::ordered_json::object()}}}});
    engine::Object::Create("Game")->Add<game::Game>();
    game::VGSyncManager::CreateDbOnlyInstance(game::VGSaveStorage::DatabaseInfo());
}

inline game::Board& Load(const Layers& layers) {
    WriteMap("Test", MapText(layers));
    auto data = std::make_shared<game::LevelData>();
    data->LevelID = "Test";
    game::Game::Instance()->SetLevel(std::make_unique<game::Level>(data));
    game::Game::SetGameState(game::GameStateID::InLevel);
    engine::Object::Create("Board")->Add<game::Board>();
    game::Game::CurrentLevel()->LoadBoard();
    return *game::Board::Instance();
}

// A kind of object for which the letter stands.
inline game::MatchObjectDefinition& AddKind(char letter, int width = 1, int height = 1) {
    auto kind = std::make_shared<game::MatchObjectDefinition>();
    kind->PrefabName = std::string("Kind_") + letter;
    kind->WidthInTiles = width;
    kind->HeightInTiles = height;
    kind->Selectable = kind->Draggable = true;
    engine::Template::Define(kind->PrefabName,
                             {{"components", {{"DrawnObject", nlohmann::ordered_json::object()}}}});
    game::MatchObjectDefinition::AddDefinitionToDictionary(kind);
    return *kind;
}

} // namespace drawn_map
