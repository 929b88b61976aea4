#include "assembly/StartUp.h"

#include "assembly/LoadSteps.h"
#include "assembly/Services.h"
#include "config/IABTestService.h"
#include "config/experiments/VGExperimentService.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "framework/logging/BugSnagAdapter.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "game/Game.h"
#include "game/HalcyraAppConfig.h"
#include "levels/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/UIPanelManager.h"

namespace game {

static void EnterFirstPlace(const std::string& levelID) {
    const auto level = LevelDataManager::Get(levelID);
    if (!level && !levelID.empty()) engine::Log::Error("The level table has no level " + levelID);
    if (level && !VGSaveLoad::TryDropOutdatedLevel(*level))
        Game::Instance()->EnterLevel(level);
    else
        Game::Request_LoadWorldMap();
}

// So that the tables are read with what the player's test changes. A slow server changes them one start later.
static bool IsTestKnown(double waitsSince) {
    constexpr float kMostSeconds = 1.5f;
    return !ServiceLocator::Instance().GetService<IABTestService>().IsABTestLoading() ||
           engine::Time::RealNow() - waitsSince > kMostSeconds;
}

static engine::Routine LoadAndEnter(std::string levelID) {
    const double start = engine::Time::RealNow();
    while (!IsTestKnown(start)) co_await engine::NextFrame{};
    PromiseGameModuleLoader loader(LoadSteps());
    co_await loader.Run([&] {
        ServiceLocator::Instance().GetService<VGExperimentService>().OnGameLoaded();
        EnterFirstPlace(levelID.empty() ? Game::GamePreviouslyExitedOnLevelID : levelID);
    });
}

void StartUp(const std::string& levelID) {
    HalcyraAppConfig::InitApplicationSettings();
    BugSnagAdapter::Initialise();
    ErrorReporting::Init();
    UIPanelManager::CreateIfNotExists();
    engine::Object* session = engine::Object::Create("Game");
    engine::Scene::KeepAcrossLoads(session);
    session->Add<Game>();
    StartServices([levelID] { Game::Instance()->StartRoutine(LoadAndEnter(levelID)); });
}

} // namespace game
