#include "assembly/StartUp.h"

#include "analytics/AppsFlyerEvents.h"
#include "analytics/LoadFunnel.h"
#include "analytics/StartEvents.h"
#include "analytics/VGAnalyticsHelper.h"
#include "assembly/LoadSteps.h"
#include "assembly/PlayerData.h"
#include "assembly/Services.h"
#include "assembly/VGApp.h"
#include "assets/AssetBootModules.h"
#include "assets/VGSpriteAtlasAllocator.h"
#include "config/HalcyraAppConfig.h"
#include "config/IABTestService.h"
#include "config/experiments/VGExperimentService.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "features/beacons/AppsFlyerDeeplinkEvent.h"
#include "features/compliance/ComplianceService.h"
#include "features/debug/DebugMainPanel.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/events/VGEventManager.h"
#include "features/social/dens/VGDenUtils.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/IUserService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/tasks/VGTaskExtensions.h"
#include "game/Game.h"
#include "game/GameLoader.h"
#include "levels/LevelEvents.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "persistence/keyvalue/PlayerPrefsInspector.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/UIPanelManager.h"

#include <memory>

namespace game {

// False also when another event runs by now.
static bool IsEventOpen(const LevelData& level) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (event && event->GetLevelId() == level.LevelID && event->GetEventState() == EventState::Live)
        return true;
    const EventFetchStatus status = VGEventManager::Status(); // offline nobody knows whether it is over
    if (status != EventFetchStatus::Success && status != EventFetchStatus::Expired) return false;
    try {
        VGAnalyticsHelper::SendEndLevelEventForLiveEventOver(level);
    } catch (const std::exception& error) { // the game opens all the same
        ErrorReporting::RecordException(error);
    }
    return false;
}

static bool IsHouseOpen() {
    if (DragonHouseManager::IsLoaded()) return true;
    DragonHouseManager::ReportDataProblem();
    return false;
}

// Where the player was last; "" for the world map.
static std::string PreviousPlace() {
    const std::string& levelID = Game::GamePreviouslyExitedOnLevelID;
    const LevelData* level = LevelDataManager::Find(levelID);
    const bool isClosed = VGDenUtils::IsGroupEventLevel(levelID) ||
                          (level && level->IsEventLevel() && !IsEventOpen(*level)) ||
                          (level && level->IsDragonHouseLevel() && !IsHouseOpen());
    return isClosed ? "" : levelID;
}

static void EnterFirstPlace(const std::string& levelID) {
    GameLoader::SetGameLoaderState(GameLoader::GameLoaderState::Done);
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::load_into_game);
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::load_into_world);
    const auto level = LevelDataManager::Get(levelID);
    if (!level && !levelID.empty()) engine::Log::Error("The level table has no level " + levelID);
    if (level && !VGSaveLoad::TryDropOutdatedLevel(*level)) return Game::Instance()->EnterLevel(level);
    if (level) VGCloudSaveLogging::AddBreadcrumb("LoadLevelOrWorld");
    Game::Request_LoadWorldMap();
}

// So that the tables are read with what the player's test changes. A slow server changes them one start
// later.
static bool IsTestKnown(double waitsSince) {
    constexpr float k_mostSeconds = 1.5f;
    return !ServiceLocator::Instance().GetService<IABTestService>().IsABTestLoading() ||
           engine::Time::RealNow() - waitsSince > k_mostSeconds;
}

static engine::Routine LoadAndEnter(std::string levelID) {
    AssetBootModules::BeginAssetMap(VGApp::IsFirstInstallSession());
    const double start = engine::Time::RealNow();
    while (!IsTestKnown(start)) co_await engine::NextFrame{};
    GameLoader::SetGameLoaderState(GameLoader::GameLoaderState::CheckingForUpdates);
    ErrorReporting::RecordLog("Load game data - Start");
    PromiseGameModuleLoader loader(LoadSteps());
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::indicator_init);
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::indicator_init);
    co_await loader.Run([&] {
        AppsFlyerEvents::OnLaunch();
        VGAnalyticsHelper::TrySendDeviceInfoEvent();
        ErrorReporting::RecordLog("Load game data - End");
        VGAnalyticsHelper::SendLoadEvent(LoadEventType::game_data_load_finish);
        VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::game_data_load_finish);
        VGAnalyticsHelper::SendAndroidPathEvent();
        PlayerPrefsInspector::TryReportEntries();
        ServiceLocator::Instance().GetService<VGExperimentService>().OnGameLoaded();
        VGAnalyticsHelper::SendSettingsEvent();
        EnterFirstPlace(levelID.empty() ? AppsFlyerDeeplinkEvent::Load(PreviousPlace()) : levelID);
    });
}

// What goes wrong while the game loads is worth a report, but nobody waits long for the reporter.
static engine::Routine WaitForCrashReporter() {
    constexpr double k_longestSeconds = 3;
    const auto hasAnswered = std::make_shared<bool>(false);
    ErrorReporting::Init([hasAnswered](bool isReady) {
        engine::Log::Info("[Crashlytics] Is Ready? " + engine::ToText(isReady));
        *hasAnswered = true;
        if (isReady) ErrorReporting::RecordKey("culture", ApplicationInfo::CurrentLocale());
    });
    const double end = engine::Time::RealNow() + k_longestSeconds;
    while (!*hasAnswered && engine::Time::RealNow() < end) co_await engine::NextFrame{};
    if (!*hasAnswered) ErrorReporting::SetTimeout();
}

static engine::Routine StartGame(std::string levelID) {
    co_await WaitForCrashReporter();
    StartServices([levelID] {
        if (ErrorReporting::didInitTimeout) VGAnalyticsHelper::SendEvent("crashlytics_timeout", {});
        VGAnalyticsHelper::SendAndroidDeviceInfoEvent();
        GameLoader::ShowWhoPlays(ServiceLocator::Instance().GetService<IUserService>().GetUserId());
        VGAnalyticsHelper::SendLoadEvent(LoadEventType::game_services_init);
        VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::game_services_init);
        Game::Instance()->StartRoutine(LoadAndEnter(levelID));
    });
}

void StartUp(const std::string& levelID) {
    UIPanelManager::CreateIfNotExists();
    engine::Object* session = engine::Object::Create("Game");
    engine::Scene::KeepAcrossLoads(session);
    Game* game = session->Add<Game>();
    if (!engine::Files::ClaimDataFolder()) return game->ShowFatalFailurePopup("Dialogs/AlreadyRunning");
    PlayerData::FinishDeletion();
    if (ApplicationInfo::IsDevelopment()) DebugMainPanel::Create();
    UIPanelManager::StartSceneTransition(""); // a picture before anything that takes time
    GameLoader::Create();
    VGSpriteAtlasAllocator::Initialise();
    HalcyraAppConfig::InitApplicationSettings();
    BugSnagAdapter::Initialise();
    if (!levelID.empty()) ComplianceService::AsksAtStart = false; // who names a place is at work there
    VGTaskExtensions::DefaultExceptionHandler = [](const std::exception& error) {
        ErrorReporting::RecordException("VGAsyncException", error.what());
    };
    game->StartRoutine(StartGame(levelID));
}

} // namespace game
