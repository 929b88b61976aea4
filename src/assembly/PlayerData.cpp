#include "assembly/PlayerData.h"

#include "analytics/IAnalyticsService.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/events/VGEventManager.h"
#include "features/social/SocialServices.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "game/OtherPlaces.h"
#include "game/UILoadingScreen.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/reminders/Reminders.h"
#include "platform/server/LocalServer.h"
#include "platform/server/ServerSession.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "ui/UIPanelManager.h"

#include <algorithm>
#include <array>

namespace game {

static engine::Routine GoOnFromSaves() {
    const engine::Until isCovered{[] { return !UILoadingScreen::IsFadingIn(); }};
    co_await isCovered;
    ErrorReporting::RecordLog("Reload game with new cloud save - Start");
    VGSaveLoad::LoadEssentials();
    LevelDataManager::LoadLevelData();
    GoalManager::LoadGoals();
    VGEventManager::ReloadFromSave();
    ErrorReporting::RecordLog("Reload game with new cloud save - End");
    engine::Scene::Load("Scene_WorldMap");
}

static const bool s_followsReplacedSaves = (SaveEvents::Replaced += &PlayerData::ReloadFromSave, true);

void PlayerData::ReloadFromSave() {
    Game::Instance()->StopRoutine(k_changeOfPlace); // that was a way of the game that is left
    Game::IsChangingScenes = true;
    Game::SetGameState(GameStateID::LoadingWorldMap);
    UIPanelManager::StartSceneTransition("Script/Load_FlyingToWorldMap");
    SceneAttachment::AttachCoroutine(GoOnFromSaves());
}

// --- The player leaves for good ---

static engine::Files::Path DeletionMark() {
    return engine::Files::DataFolder() / "deleted";
}

void PlayerData::DeleteFromDevice() {
    engine::Files::WriteSafely(DeletionMark(), "");
    platform::ServerSession::Close();
    platform::Reminders::Clear();
    VGCloudSaveManager::Instance().ForceDeactivate();
    if (VGSyncManager* saves = VGSyncManager::Instance()) {
        saves->ClearAllData();
        saves->SetEnabled(false);
    }
    SocialServices::ForgetPlayer();
    BugSnagAdapter::ClearUserIdCache();
    if (IPersistencyService* store = VGServices::GetDB()) store->DeleteAll();
    engine::Preferences::DeleteAll();
    engine::Preferences::Save();
    if (ServiceLocator::Instance().HasService<IAnalyticsService>())
        ServiceLocator::Instance().GetService<IAnalyticsService>().DestroyAnalyticsData();
}

// All that the game ever makes in its folder, where the player may have put other things. A new file needs
// its name here; a test says so.
static bool IsOurFile(std::string name) {
    constexpr std::array k_ours{"_PlayerPrefs.db",
                                "hc_db.db",
                                "preferences.json",
                                "screenshots",
                                "profiles",
                                "server.db",
                                "server_key",
                                "server_secret",
                                "experiments.json",
                                "reminders.json",
                                "reminders.lock",
                                "local_store.json",
                                "your_data.json",
                                "crash_reports.jsonl",
                                "crash_reports_old.jsonl",
                                "vell_analytics_buffer",
                                "CRMImages",
                                "bundles",
                                "files",
                                "server_of_secret",
                                "show_window",
                                "trial"};
    if (const std::size_t end = name.find(".damaged"); end != name.npos) name.resize(end);
    for (const std::string_view ending : {"-wal", "-shm", "-journal", ".new", ".begun", ".copy"})
        if (name.ends_with(ending)) name.resize(name.size() - ending.size());
    const bool isOfServer = name == "server.db" || name == "server_key";
    if (isOfServer && platform::LocalServer::HasServedOthers()) return false; // it has forgotten this player
    if (name.starts_with("server_secret_")) return true;                      // of another server
    return std::ranges::count(k_ours, name) > 0 || (name.starts_with("hc_runtime") && name.ends_with("log"));
}

void PlayerData::FinishDeletion() {
    if (!engine::Files::Exists(DeletionMark())) return;
    std::vector<engine::Files::Path> ours;
    for (const auto& entry : std::filesystem::directory_iterator(engine::Files::DataFolder()))
        if (IsOurFile(entry.path().filename().string())) ours.push_back(entry.path());
    bool isAllGone = true;
    for (const engine::Files::Path& path : ours) {
        std::error_code error;
        std::filesystem::remove_all(path, error);
        isAllGone = isAllGone && !error;
    }
    if (isAllGone) engine::Files::Delete(DeletionMark()); // else the next start tries again
    engine::Preferences::Reload();
}

} // namespace game
