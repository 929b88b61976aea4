/*
 * Lists the work of a start as steps with a name, a weight and a function, which a loader runs in
 * order. Building the list loads nothing; the functions do that later. Steps made by Side are
 * marked optional, while the saves, the main tables and the player are not, since nothing can be
 * played without them. The order carries the dependencies: saves are opened before the player is
 * read, and tables are checked before definitions are made from them. Between the steps, Reached
 * reports progress to the analytics.
 */
#include "assembly/LoadSteps.h"

#include "analytics/LoadFunnel.h"
#include "analytics/StartEvents.h"
#include "analytics/VGAnalyticsHelper.h"
#include "assembly/VGApp.h"
#include "assets/AssetBootModules.h"
#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/EggNestChestMap.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/enemies/EnemyDefinition.h"
#include "beings/enemies/EnemyScenarioDefinition.h"
#include "beings/homes/SleepingTimeData.h"
#include "beings/projectiles/ProjectileDefinition.h"
#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/grid/TiledTileset.h"
#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/merge/MatchRecipe.h"
#include "config/AXOManager.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "data/loot/LootListDefinition.h"
#include "data/loot/LootTable.h"
#include "data/time/ITimerService.h"
#include "engine/store/Files.h"
#include "features/ads/W2EManager.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/compliance/TrackingConsent.h"
#include "features/daily_streak/DailyStreakConfig.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/events/VGEventManager.h"
#include "features/flyby/FlyByShopsManager.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/bundles/BundleService.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"
#include "features/shop/gems/Billing.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "framework/services/VGServices.h"
#include "framework/services/VellHandler.h"
#include "game/Game.h"
#include "game/GameLoader.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/device/Device.h"
#include "presentation/CinematicsData.h"
#include "presentation/Shouts.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/SavesCopy.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveDirectory.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSaveStorage.h"
#include "save/engine/VGSyncManager.h"
#include "save/old/SaveMigration.h"
#include "save/old/VGLocalSaveManager.h"
#include "ui/settings/Modal_Settings.h"

namespace game {

// Set by OpenSaves and read when the player can't be loaded, to tell a failed migration from a
// failed load. It is right only because the saves are opened first.
static bool s_areSavesNewHere = false; // they were taken over from an older version in this start

static void OpenSaves() {
    VGSaveStorage::RunAndroidMigration();
    const SqliteDatabaseInfo database = VGSaveStorage::DatabaseInfo();
    // Asked before the database is opened below, so that the init event tells what this start
    // found and not what it made.
    const bool isThere = engine::Files::Exists(database.dbPath);
    VGSyncManager::CreateDbOnlyInstance(database);
    // Also sent before the migration, so the count of binary files is the one from before anything
    // was taken over.
    VGAnalyticsHelper::SendInitEvent(isThere, VGSyncManager::Instance()->IsEnabled(),
                                     VGLocalSaveManager(VGSaveDirectory::Current()).GetBinaryFileCount());
    // Needs the sync manager created above, as that is where the old files go.
    s_areSavesNewHere = SaveMigration::MigrateAllSaveFilesToSyncManager();
    VGSyncManager::Instance()->OnSyncErrorEvent = {Game::Instance(), &Game::OnSyncError};
}

// Whoever plays on a battery begins with what spares it, and may choose smooth pictures then.
static void SpareBatteryOnce() {
    constexpr char k_done[] = "PerformanceResetDone";
    IPersistencyService* device = VGServices::GetDB();
    // A level below 0 means that no battery was reported. The flag stays unset then, so the next
    // start looks again.
    if (!device || device->GetBool(k_done) || platform::Device::BatteryLevel() < 0) return;
    device->SetBool(k_done, true, true);
    Modal_Battery::InitPerformanceWithFloat(0);
}

static void LoadPlayer() {
    Game::ScrollLock_SavedState = false; // nothing tells new players yet how to unlock it
    // The player's data is read before the battery is considered, and the frame rate is set last,
    // when SpareBatteryOnce may have changed the performance setting.
    VGSaveLoad::LoadEssentials();
    SpareBatteryOnce();
    Modal_Battery::SetApplicationFrameRate();
}

static void TellWhyNothingLoads(const std::exception& error) {
    // A SaveError is told twice, first as a failure and then as an exception, any other error only
    // as an exception. With WithSaves a broken save gives load_fail, load_exception and
    // fatal_error; after a migration, the first two begin with migrate_ instead.
    const bool isSave = dynamic_cast<const SaveError*>(&error);
    if (isSave) VGAnalyticsHelper::SendSaveEvent(s_areSavesNewHere ? "migrate_load_fail" : "load_fail");
    VGAnalyticsHelper::SendSaveEvent(s_areSavesNewHere ? "migrate_exception" : "load_exception");
}
static void TellWhyNothingOpens(const std::exception&) {
    // Opening has no finer distinction: whatever went wrong, this is followed by fatal_error.
    VGAnalyticsHelper::SendSaveEvent("unknown_exception");
}

// To go on without the saves would write over what may still be rescued.
static GameLoadModule::Work WithSaves(void (*use)(), void (*tellWhy)(const std::exception&)) {
    // Copies the two function pointers, because the work runs long after this function has
    // returned.
    return [=] {
        try {
            use();
        } catch (const std::exception& error) {
            tellWhy(error);
            VGAnalyticsHelper::SendSaveEvent("fatal_error");
            // Passes on the same exception, so the loader sees the step fail and the saves aren't
            // used. Swallowing it would let the later steps run, and SaveEssentials would write.
            throw;
        }
    };
}
// Much of it may come from elsewhere: an older version, the server, the clock.
static void SaveEssentials() {
    VGCloudSaveLogging::AddBreadcrumb("SaveEssentialsLoadModule");
    VGSaveLoad::SaveEssentials(true);
}

// Of these a failure takes away only what they bring: the rest can be played.
static GameLoadModule Side(const char* name, float weight, GameLoadModule::Work load) {
    // A step written in plain braces in the list doesn't set this mark. Use Side only for what no
    // later required step relies on.
    return {.name = name, .weight = weight, .work = std::move(load), .IsOptionalModule = true};
}

// Tells how far the start has come.
static GameLoadModule Reached(LoadEventType step, LoadEventTypeV3 finerStep) {
    // Built as an optional step of weight 0: an event that can't be sent mustn't stop the start,
    // and it takes no share of the progress.
    return Side("telling how far it is", 0, [=] {
        // Some points exist only in the finer funnel. They pass none, and only the second event
        // goes out.
        if (step != LoadEventType::none) VGAnalyticsHelper::SendLoadEvent(step);
        VGAnalyticsHelper::SendLoadEventV3(finerStep);
    });
}

// Without these there is nothing to play. Most others only take away what they describe.
static void RequireTables() {
    // Gathers all names before it throws, so one message tells everything. If Combos and Goals are
    // absent, it reads "missing or empty: _Data_Combos, _Data_Goals".
    std::string missing;
    for (const char* name : {"Globals", "Object_Definitions", "Combos", "Loot_Tables", "Monster_Definitions",
                             "Levels", "Goals", "Tiles_Land"}) {
        const ExcelTextDataObject* table = ExcelTextDataObject::Find(std::string("_Data_") + name);
        // A table that is there but has no rows is as useless as one that isn't, and counts the
        // same.
        if (!table || table->Rows.empty())
            missing += std::string(missing.empty() ? "" : ", ") + "_Data_" + name;
    }
    if (!missing.empty()) throw engine::FormatError("missing or empty: " + missing);
}

static constexpr const char* k_savesUnreadable = "Dialogs/SavesUnreadable";
// Names the fourth value of a step, which "objects" sets. The steps with a dialog write false
// there only to reach the fifth.
static constexpr bool k_thenDraw = true;

// Put a new step behind everything that it reads. Use Side if the game can be played without it,
// and plain braces if not.
std::vector<GameLoadModule> LoadSteps() {
    return {
        {"save migration", 1, WithSaves(OpenSaves, TellWhyNothingOpens), false, k_savesUnreadable},
        Side("cloud save", 0.2f, [] { VGCloudSaveManager::Instance().Initialize(); }),
        Reached(LoadEventType::save_migration, LoadEventTypeV3::save_migration),
        Side("time", 0.2f, [] { VGServices::GetTimerService()->UpdateRemoteTime(); }),
        {"experiments", 1, AXOManager::Init},
        Reached(LoadEventType::ab_test_loaded, LoadEventTypeV3::ab_test_loaded),
        {"what can be downloaded", 1, AssetBootModules::LoadAssetMap},
        Reached(LoadEventType::asset_map_loaded, LoadEventTypeV3::asset_map_loaded),
        {"news from the server", 2,
         [] {
             // Shown only when something must be fetched; otherwise the state stays as it was. The
             // map of assets was loaded in the step before.
             if (AssetBootModules::MustDownload())
                 GameLoader::SetGameLoaderState(GameLoader::GameLoaderState::DownloadingUpdates);
             return AssetBootModules::LoadCoreBundles();
         }},
        Reached(LoadEventType::asset_bundles_loaded, LoadEventTypeV3::asset_bundles_loaded),
        {"first dragons", 0.2f,
         [] {
             // Takes back the downloading state that the step before may have set. It is harmless
             // where nothing was downloaded.
             GameLoader::SetGameLoaderState(GameLoader::GameLoaderState::Loading);
             return AssetBootModules::PreloadEssentialDragons();
         }},
        {"tables", 1, RequireTables},
        {"globals", 1, Globals::Init},
        Reached(LoadEventType::none, LoadEventTypeV3::data_globals),
        {"currencies", 0.5f, Currencies::Init},
        Side("chalices", 0.5f, [] { RenewableCurrencyManager::Instance().Init(); }),
        {"billing", 1, Billing::Initialize},
        Side("videos that earn", 1, [] { W2EManager::Instance().Init(); }),
        Side("offers that fly by", 1, FlyByShopsManager::Init),
        {"land tiles", 1, [] { TilesetManager::GetTileset("Land"); }},
        {"loot tables", 2, LootTable::LoadLootTables},
        Side("lists of loot", 0.2f, LootListDefinition::LoadPredefinedBundles),
        {"tips", 1, TomeTipManager::LoadTips},
        Side("cinematics", 0.2f, CinematicsData::LoadData),
        {"recipes", 1, MatchRecipe::LoadRecipes},
        {"objects", 3, MatchObjectDefinition::LoadAllMatchObjectDefinitions, k_thenDraw},
        Reached(LoadEventType::none, LoadEventTypeV3::data_definitions),
        {"dragons", 2, MonsterDefinition::LoadAllMonsterDefinitions},
        Side("sets of chains", 0.2f, ChainSetDefinition::LoadAllChainSetDefinitions),
        {"zomblins", 1, EnemyDefinition::LoadAllEnemyDefinitions},
        Side("projectiles", 2, ProjectileDefinition::LoadProjectileDefinitions),
        Side("waves of zomblins", 1, EnemyScenarioDefinition::LoadEnemyScenarioDefs),
        Reached(LoadEventType::core_data_loaded, LoadEventTypeV3::core_data_loaded),
        Side("shouts", 1, Shouts::LoadShouts),
        {"breeds", 0.2f, GameData::LoadBreeds},
        Side("egg nests", 0.5f, EggNestChestMap::Load),
        Side("sleeping times", 0.2f, SleepingTimeData::LoadData),
        Side("buildings", 1, BuildMenu_ItemDefinition::Init_LoadDefinitions),
        {"the shop", 1,
         [] {
             // One step for all three, so an exception in one leaves out those after it and fails
             // the whole shop.
             ShopMenu_ItemDefinition::Init_LoadDefinitions();
             VGShopOrderOverrideManager::Init();
             ShopV2Manager::Init();
         }},
        Side("Zazo's goods", 0.2f, TimedShopManager::Init_LoadDefinitions),
        Side("bundles", 0.2f, BundleService::Init),
        Side("gifts of the daily streak", 0.2f, DailyStreakConfig::Load),
        {"player", 5, WithSaves(LoadPlayer, TellWhyNothingLoads), false, k_savesUnreadable},
        Side("copy of the saves", 0.2f,
             [] {
                 // Stands behind the player's step, so the copy is taken of saves that this start
                 // could already read. A first session makes none.
                 if (!VGApp::IsFirstInstallSession()) SavesCopy::MakeDaily();
             }),
        Reached(LoadEventType::none, LoadEventTypeV3::save_essentials),
        {"levels", 2, LevelDataManager::LoadLevelData},
        {"goals", 2,
         [] {
             // The manager is set up before it is filled, and both follow the step that loads the
             // levels.
             GoalManager::Init();
             GoalManager::LoadGoals();
         }},
        Side("dragon missions", 0.2f, DragonMissionsManager::Init),
        Side("live events", 0.2f, VGEventManager::Init),
        Side("the den's chest", 0.2f, DenChestPointSystem::Init),
        Side("the dragon house", 0.2f, DragonHouseManager::Init),
        {"systems", 0.2f, VellHandler::Init},
        {"what was taken over", 0.2f, SaveEssentials},
        Side("what the cloud lacks", 0.2f, [] { VGCloudSaveManager::Instance().OnGameLoaded(); }),
        Side("consent to be tracked", 0.2f, TrackingConsent::AskAfterFirstDay),
        Reached(LoadEventType::all_data_loaded, LoadEventTypeV3::all_data_loaded),
    };
}

} // namespace game
