#include "assembly/PlayerData.h"

#include "analytics/IAnalyticsService.h"
#include "engine/object/Scene.h"
#include "engine/store/Preferences.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "features/events/VGEventManager.h"
#include "features/social/SocialServices.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/SceneAttachment.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "game/UILoadingScreen.h"
#include "game/VGServices.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "ui/UIPanelManager.h"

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
    Game::IsChangingScenes = true;
    Game::SetGameState(GameStateID::LoadingWorldMap);
    UIPanelManager::StartSceneTransition("Script/Load_FlyingToWorldMap");
    SceneAttachment::AttachCoroutine(GoOnFromSaves());
}

// What was told already is sent first.
static engine::Routine DeleteAnalyticsData() {
    IAnalyticsService& analytics = ServiceLocator::Instance().GetService<IAnalyticsService>();
    const engine::Until isSent{[&] { return !analytics.HasPendingEvents(); }};
    co_await isSent;
    analytics.DestroyAnalyticsData();
}

void PlayerData::DeleteFromDevice() {
    VGCloudSaveManager::Instance().ForceDeactivate();
    if (VGSyncManager* saves = VGSyncManager::Instance()) {
        saves->ClearAllData();
        saves->SetEnabled(false);
    }
    SocialServices::ForgetPlayer();
    if (IPersistencyService* store = VGServices::GetDB()) store->DeleteAll();
    engine::Preferences::DeleteAll();
    engine::Preferences::Save();
    if (ServiceLocator::Instance().HasService<IAnalyticsService>())
        SceneAttachment::AttachCoroutine(DeleteAnalyticsData());
}

} // namespace game
