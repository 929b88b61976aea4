// How the player gets from one place to the next. A cover fades in over the old place; then that is saved and
// its scene goes; the new place is built and set up while the cover still hides it.
#include "analytics/LoadFunnel.h"
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "analytics/VGPerformance.h"
#include "board/grid/Board.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/FatalFailurePopup.h"
#include "game/Game.h"
#include "game/Moments.h"
#include "game/OtherPlaces.h"
#include "game/UILoadingScreen.h"
#include "levels/Level.h"
#include "levels/LevelBundles.h"
#include "levels/LevelEvents.h"
#include "levels/LevelUtils.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/LastStars.h"
#include "levels/map/WorldMapManager.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/SaveData_Map_World.h"
#include "save/records/board/SaveData_Level.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

// A level that is played without a store would be lost.
static bool IsStoreMissing() {
    const VGSyncManager* store = VGSyncManager::Instance();
    return store && store->IsEnabled() && !store->IsConnected();
}

void Game::LoadLevel(const std::string& levelID) {
    if (auto level = LevelDataManager::Get(levelID)) return Instance()->EnterLevel(std::move(level));
    engine::Log::Error("The level table has no level " + levelID);
    Request_LoadWorldMap();
}
void Game::Request_LoadHome() {
    LoadLevel(Globals::k_homeLevelID);
}
void Game::EnterLevel(std::shared_ptr<LevelData> data) {
    if (IsStoreMissing()) {
        GuiManager::ErrorMessage("Refusing to load level: VGSyncManager is disconnected!");
        return Request_LoadWorldMap();
    }
    if (StartChange(GameStateID::LoadingLevel,
                    data->IsAHomeArea ? "Script/Load_EnteringCamp" : "Script/Load_EnteringLevel"))
        m_levelToEnter = std::move(data);
}
void Game::Request_LoadWorldMap() {
    Instance()->StartChange(GameStateID::LoadingWorldMap, "Script/Load_FlyingToWorldMap");
}

bool Game::StartChange(GameStateID loading, const std::string& text) {
    if (!IsEnabled() || IsChangingScenes || CelebratesBeforeLeaving()) return false;
    if (HalcyraAppConfig::Settings.PreventLevelSaveDuringSceneSwitch && CurrentLevel()) SavePlace();
    if (!IsEnabled()) return false; // it couldn't be saved
    IsChangingScenes = true;
    VGAnalyticsHelper::SendMemoryStatsEvent("scene_load", true);
    UIPanelManager::StartSceneTransition(text);
    SetGameState(loading);
    StartRoutine(LeaveWhenCovered(loading == GameStateID::LoadingWorldMap ? "Scene_WorldMap" : "Scene_Level"),
                 k_changeOfPlace);
    return true;
}

// --- The content of a level, as far as it isn't shipped ---

static bool s_contentIsMissing = false; // the player is told once he sees a place again

// Becomes what went wrong, or "". A camp opens with what is on this device, and the rest comes while it is
// played.
static std::shared_ptr<std::optional<std::string>> LoadContentOf(const LevelData& level) {
    const auto outcome = std::make_shared<std::optional<std::string>>();
    const bool waitsForAll = !level.IsAHomeArea;
    LevelBundles::LoadAllRequiredAssetBundlesForLevel(
        level.LevelID,
        [=](const AssetBundleProgressEventData& event) {
            if (waitsForAll && event.progress < 1) UIPanelManager::SetLoadProgress(event.progress, "");
            if (!waitsForAll && event.numCachedRemaining < 1) *outcome = "";
        },
        [=, id = level.LevelID](const LoadedBundles&, const std::string& error) {
            if (!error.empty())
                ErrorReporting::RecordException(
                    waitsForAll ? "FailedToLoadLevelBundlesBlocking" : "FailedToLoadLevelBundlesNonBlocking",
                    waitsForAll ? "Failed to load all required bundles for level. "
                                  "return to world map"
                                : "Failed to load all required bundles for level. "
                                  "placeholders will remain",
                    {{"level_load_failed", id}, {"level_load_error", error}});
            else
                ErrorReporting::RecordLog("Finished loading all asset bundles for level=" + id);
            *outcome = waitsForAll ? error : "";
        });
    return outcome;
}

// Nobody waits for a line that is dead. What comes after all is there at the next visit.
static engine::Until IsKnownOrStuck(const std::shared_ptr<std::optional<std::string>>& outcome,
                                    bool isHomeArea) {
    constexpr double k_mostSeconds = 30;
    struct Seen {
        float progress;
        double at;
    };
    const auto seen = std::make_shared<Seen>(Seen{UILoadingScreen::Progress(), engine::Time::RealNow()});
    return {[=] {
        const double now = engine::Time::RealNow();
        const float progress = UILoadingScreen::Progress();
        if (progress != seen->progress) *seen = {progress, now};
        if (!outcome->has_value() && now - seen->at > k_mostSeconds)
            *outcome = isHomeArea ? "" : "nothing arrives any more";
        return outcome->has_value();
    }};
}

// Also above what he can hold.
static void GiveBackEntryFee() {
    const int paid = std::exchange(WorldMapManager::PaidForEntry, 0);
    Currencies::SetCurrencyAmount(CurrencyID::Energy,
                                  Currencies::GetCurrencyAmount(CurrencyID::Energy) + paid, true);
}

void TellOfLeaving() {
    const Level* level = Game::CurrentLevel();
    if (!level || !level->LoadComplete || !Board::Instance()) return;
    if (level->Data->IsAHomeArea) VGAnalyticsHelper::SendItemListEvent(); // the house tells its own
    VGAnalyticsHelper::SendHarvestInfoEvent(*level);
    if (!level->CanBeSaved()) return; // its end was told
    Moments::Run(MomentID::Leaving);
    ++level->Data->TimesExitedWithoutEnd;
    VGAnalyticsHelper::SendEndLevelEvent(*level, Game::InHomeCampArea() ? EnumLevelEndStatus::CAMP
                                                 : Game::InADragonHouseArea()
                                                     ? EnumLevelEndStatus::DRAGON_HOME
                                                     : EnumLevelEndStatus::LEAVE);
}

engine::Routine Game::LeaveWhenCovered(std::string scene) {
    co_await engine::Until{[] { return !UILoadingScreen::IsFadingIn(); }};
    if (!IsEnabled()) co_return;
    if (m_levelToEnter) {
        const auto outcome = LoadContentOf(*m_levelToEnter);
        const engine::Until isKnown = IsKnownOrStuck(outcome, m_levelToEnter->IsAHomeArea);
        if (!outcome->has_value()) co_await isKnown;
        if (!IsEnabled()) co_return; // meanwhile something couldn't be saved
        if (!(*outcome)->empty()) {
            m_levelToEnter = nullptr;
            s_contentIsMissing = true;
            GiveBackEntryFee();
            IsChangingScenes = false;
            if (PreviousGameState() == GameStateID::GameLoad)
                Request_LoadWorldMap();
            else
                Arrive(PreviousGameState());
            if (CurrentLevel()) { // its buttons and goals were made anew
                SystemEventManager::Instance().RaiseEvent(SystemEventType::StarQuestActivated);
                HudFrame::FollowLevel();
            }
            co_return;
        }
    }
    TellOfLeaving();
    VGCloudSaveLogging::AddBreadcrumb("PreSceneChange");
    SavePlace();
    if (!IsEnabled()) co_return;
    ErrorReporting::RecordLog("Load scene: " + scene);
    engine::Scene::Load(std::move(scene));
}

void Game::SavePlace() {
    if (const Level* level = CurrentLevel()) {
        VGCloudSaveLogging::AddBreadcrumb("TrySaveLevel_OrResetCompletedLevel");
        // The makers can forbid to write a board that is being left. Then that was done just before.
        const bool isBoardStored =
            IsChangingScenes && HalcyraAppConfig::Settings.PreventLevelSaveDuringSceneSwitch;
        return isBoardStored ? VGSaveLoad::SaveLevelStats(level->Data->GetSaveDataObject(), level->ID)
                             : level->Save();
    }
    const GameStateID place = IsChangingScenes ? PreviousGameState() : GameState();
    if (place < GameStateID::WorldMap || place == GameStateID::Error) return; // nothing is loaded
    if (place == GameStateID::InLevel) return; // the player's files never go without their board
    VGCloudSaveLogging::AddBreadcrumb("SaveCurrentSceneAndPlayerData");
    if (WorldMapManager::Exists()) {
        VGSaveLoad::Save(WorldMapManager::Instance()->GetSaveDataObject());
        if (IsChangingScenes) return; // what a level cost is saved with the level
    }
    VGSaveLoad::SaveEssentials(true);
}

void Game::SceneLoaded(const std::string& scene) {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::SceneExit);
    MasterObjectMover::Instance().SceneChangeCleanup();
    SetLevel(nullptr);
    if (ITimerService* timers = VGServices::GetTimerService()) timers->RemoveAllListeners();
    LevelUtils::levelStats = {};
    PopupManager::CloseAll();
    if (scene == "Scene_WorldMap") OpenWorldMap();
    if (scene == "Scene_Level" && m_levelToEnter) OpenLevel();
    if (scene == "Scene__Error") {
        UIPanelManager::HideLoadTransition(); // also one that still fades in
        UIPanelManager::UpdateSceneTransition(GameStateID::Error);
        PopupManager::Show(FatalFailurePopup(m_fatalFailure.title, m_fatalFailure.body));
    }
}

// What can't be built from its save would never open again. Camps and the like aren't given up so easily.
static void SetSaveAside(const LevelData& level) {
    if (level.IsAHomeArea || level.IsEventLevel() || level.IsDragonHouseLevel()) return;
    VGSyncManager::Instance()->KeepDamaged(level.LevelID);
    VGCloudSaveLogging::AddBreadcrumb("DeleteSaveFileAndBackup");
    VGSaveLoad::ClearLevelData(level.LevelID);
}

// The save isn't to blame: another time there is memory, and files can be read.
static bool MayPass(const std::exception& error) {
    return dynamic_cast<const std::bad_alloc*>(&error) || dynamic_cast<const std::system_error*>(&error) ||
           dynamic_cast<const engine::FileError*>(&error);
}

static void TellThatLevelFailed(const std::string& id, const std::exception& error) {
    engine::Log::Error("Error trying to load xml Level file: Levels/" + id + "\n" + error.what());
    VGPerformance::MarkStop();
    VGAnalyticsHelper::SendEvent("load_failed", {{"level", id}});
    Track::ErrorLoadingLevel(id);
    ErrorReporting::RecordException("LoadLevelFailed", "Failed to load level", {{"level_fail", id}});
}

void Game::OpenLevel() {
    VGCloudSaveLogging::AddBreadcrumb("Update_FinishLevelLoad");
    SetLevel(std::make_unique<Level>(std::exchange(m_levelToEnter, nullptr)));
    VGAnalyticsHelper::SendMemoryStatsEvent("level_load", true);
    try {
        m_currentLevel->LoadBoard();
    } catch (const SaveError& error) {
        engine::Log::Error(error.what());
        return ShowFatalFailurePopup("Dialogs/SavesUnreadable");
    } catch (const std::exception& error) {
        TellThatLevelFailed(m_currentLevel->ID, error);
        // Else it is the map or the game itself that can't be read.
        const bool wasReadingSave = std::exchange(SaveData_Level::CurrentLoadedData, nullptr) != nullptr;
        if (wasReadingSave && !MayPass(error)) SetSaveAside(*m_currentLevel->Data);
        SetLevel(nullptr);
        IsChangingScenes = false;
        GiveBackEntryFee();
        return Request_LoadWorldMap();
    }
    WorldMapManager::PaidForEntry = 0;
    m_mostRecentLevelID = m_currentLevel->ID;
    m_levelJustWon.clear();
    if (m_currentLevel->Data->IsAHomeArea) Level::UnlockedAnyCamps = true;
    Arrive(GameStateID::InLevel);
    if (CameraManager* camera = CameraManager::Instance()) {
        camera->SetUpForLevel();
        camera->LateTick(); // it stands where the player will look before rewards fall there, and it is saved
    }
    VGAnalyticsHelper::SendMemoryStatsEvent("level_load", false);
    Track::LevelLoadSuccessful(m_currentLevel->ID);
    m_currentLevel->LoadComplete_StartPlaying();
    if (m_currentLevel->State() != LevelStateID::Playing) return; // it was won or lost before
    m_currentLevel->ShowLevelStartTipAndStartMusic();
    m_currentLevel->BringHomeItems_CheckForAndDrop();
    if (InHomeCampArea()) Moments::Run(MomentID::EnteredCamp);
    if (InADragonHouseArea()) Moments::Run(MomentID::EnteredDragonHouse);
    m_currentLevel->Save(); // with what it cost to come here
}

void Game::OpenWorldMap() {
    m_levelToEnter = nullptr; // other saves may have come while the player was on his way there
    WorldMapManager::PaidForEntry = 0;
    Arrive(GameStateID::WorldMap);
    Moments::Run(MomentID::EnteredWorldMap);
    WorldMapManager::Instance()->OnWorldFinishedLoading();
}

static void TellThatTheGameIsLoaded() {
    static bool s_isTold = false;
    if (std::exchange(s_isTold, true)) return;
    VGAnalyticsHelper::SendLoadEventV3(LoadEventTypeV3::finish);
    VGAnalyticsHelper::SendLoadEvent(LoadEventType::finish);
}

void Game::Arrive(GameStateID place) {
    SetGameState(place);
    IsChangingScenes = false;
    UIPanelManager::UpdateSceneTransition(place);
    VGAnalyticsHelper::SendMemoryStatsEvent("scene_load", false);
    TellThatTheGameIsLoaded();
    if (std::exchange(s_contentIsMissing, false)) PopupFactory::ShowGenericNetworkError();
}

} // namespace game
