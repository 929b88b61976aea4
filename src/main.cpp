#include "board/grid/TiledTileset.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/LootListDefinition.h"
#include "data/LootTable.h"
#include "data/RenewableCurrencyManager.h"
#include "engine/app/App.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/LevelData.h"

#include <cstdio>

static void Start() {
    using namespace game;
    PENDING("start-up loads the tables at once and opens the first level; there is no world map or camp to "
            "go to");
    Globals::Init();
    Currencies::Init();
    RenewableCurrencyManager::Instance().Init();
    TilesetManager::GetTileset("Land");
    LootTable::LoadLootTables();
    LootListDefinition::LoadPredefinedBundles();
    MatchRecipe::LoadRecipes();
    MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    Currencies::SetNewGameData();
    RenewableCurrencyManager::Instance().OnLoad({});
    Game::ScrollLock_SavedState = false; // no button to unlock it yet

    engine::Object* session = engine::Object::Create("Game");
    engine::Scene::KeepAcrossLoads(session);
    auto firstLevel = std::make_shared<LevelData>();
    firstLevel->LevelID = Globals::k_firstLevelID;
    session->Add<Game>()->EnterLevel(std::move(firstLevel));
}

int main(int count, char** arguments) {
    engine::App::Options options;
    options.title = "Halcyra";
    try {
        options.Read(count, arguments);
        engine::App::Run(options, Start);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "halcyra: %s\n", error.what());
        return 1;
    }
}
