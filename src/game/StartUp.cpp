#include "game/StartUp.h"

#include "ads/W2EManager.h"
#include "analytics/VGAnalyticsHelper.h"
#include "beings/DragonBreed.h"
#include "beings/EggNestChestMap.h"
#include "beings/EnemyDefinition.h"
#include "beings/MonsterDefinition.h"
#include "board/grid/TiledTileset.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/ITimerService.h"
#include "data/LootListDefinition.h"
#include "data/LootTable.h"
#include "data/RenewableCurrencyManager.h"
#include "engine/base/Log.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Game.h"
#include "game/VGServices.h"
#include "levels/GoalManager.h"
#include "levels/LevelDataManager.h"
#include "presentation/Shouts.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "shop/Billing.h"
#include "shop/BuildMenu_ItemDefinition.h"
#include "shop/FlyByShopsManager.h"
#include "ui/UIPanelManager.h"
#include "ui/settings/Modal_Settings.h"

namespace game {

// False when it can't be read. To go on would write over saves that may still be rescued.
static bool TryOnSaves(Game& game, void (*use)()) {
    try {
        use();
        return true;
    } catch (const engine::Error& error) {
        engine::Log::Error("The saves can't be used: " + std::string(error.what()));
        ErrorReporting::RecordException(error);
        VGAnalyticsHelper::SendSaveEvent("fatal_error");
        game.ShowFatalFailurePopup("Dialogs/SavesUnreadable");
        return false;
    }
}

static void OpenSaves() {
    VGSaveStorage::RunAndroidMigration();
    VGSyncManager::CreateDbOnlyInstance(VGSaveStorage::DatabaseInfo());
    VGSyncManager::Instance()->OnSyncErrorEvent = {Game::Instance(), &Game::OnSyncError};
}

static void EnterFirstPlace(Game& game, const std::string& levelID) {
    const auto level = LevelDataManager::Get(levelID);
    if (!level && !levelID.empty()) engine::Log::Error("The level table has no level " + levelID);
    if (level && !VGSaveLoad::TryDropOutdatedLevel(*level))
        game.EnterLevel(level);
    else
        Game::Request_LoadWorldMap();
}

static void OpenGame(const std::string& levelID) {
    Game* game = Game::Instance();
    if (!TryOnSaves(*game, OpenSaves)) return;
    VGServices::GetTimerService()->UpdateRemoteTime();

    Globals::Init();
    Currencies::Init();
    RenewableCurrencyManager::Instance().Init();
    Billing::Initialize();
    W2EManager::Instance().Init();
    FlyByShopsManager::Init();
    TilesetManager::GetTileset("Land");
    LootTable::LoadLootTables();
    LootListDefinition::LoadPredefinedBundles();
    TomeTipManager::LoadTips();
    MatchRecipe::LoadRecipes();
    MatchObjectDefinition::LoadAllMatchObjectDefinitions();
    MonsterDefinition::LoadAllMonsterDefinitions();
    EnemyDefinition::LoadAllEnemyDefinitions();
    Shouts::LoadShouts();
    GameData::LoadBreeds();
    EggNestChestMap::Load();
    BuildMenu_ItemDefinition::Init_LoadDefinitions();
    Game::ScrollLock_SavedState = false; // nothing tells new players yet how to unlock it
    if (!TryOnSaves(*game, VGSaveLoad::LoadEssentials)) return;
    Modal_Battery::SetApplicationFrameRate();

    LevelDataManager::LoadLevelData();
    GoalManager::Init();
    GoalManager::LoadGoals();
    EnterFirstPlace(*game, levelID.empty() ? Game::GamePreviouslyExitedOnLevelID : levelID);
}

void StartUp(const std::string& levelID) {
    PENDING("start-up loads all tables at once, without showing how far it is");
    BugSnagAdapter::Initialise();
    ErrorReporting::Init();
    UIPanelManager::CreateIfNotExists();
    engine::Object* session = engine::Object::Create("Game");
    engine::Scene::KeepAcrossLoads(session);
    session->Add<Game>();
    VGServices::Init([levelID] { OpenGame(levelID); });
}

} // namespace game
