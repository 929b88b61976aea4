#include "game/StartUp.h"

#include "board/grid/TiledTileset.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/LootListDefinition.h"
#include "data/LootTable.h"
#include "data/RenewableCurrencyManager.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/LevelData.h"
#include "ui/UIPanelManager.h"

namespace game {

void StartUp(const std::string& levelID) {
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
    Game::ScrollLock_SavedState = false; // nothing tells new players yet how to unlock it
    UIPanelManager::CreateIfNotExists();

    engine::Object* session = engine::Object::Create("Game");
    engine::Scene::KeepAcrossLoads(session);
    auto level = std::make_shared<LevelData>();
    level->LevelID = levelID.empty() ? Globals::k_firstLevelID : levelID;
    level->IsAHomeArea = level->LevelID == Globals::k_homeLevelID;
    session->Add<Game>()->EnterLevel(std::move(level));
}

} // namespace game
