/*
 * Holds the current level and the game's state, and answers questions about both for the rest of
 * the program. SetUpOnCreate makes the instance known and subscribes to scene loads and the late
 * phase of each frame, from which the frame's moments are run. A fatal failure disables the
 * component, which ends those moments, and moves to the error scene.
 */
#include "game/Game.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "engine/input/Input.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "framework/logging/ErrorReporting.h"
#include "game/Moments.h"
#include "game/SceneHelpers.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"

namespace game {

REGISTER_COMPONENT(Game)

namespace {

engine::Ref<Game> s_game;

// False without a level or its data, so the questions built on it need no null checks of their
// own.
template <class Test> bool LevelDataIs(Test test) {
    const Level* level = Game::CurrentLevel();
    return level && level->Data && test(*level->Data);
}

} // namespace

// Defined here, where Level is a complete type: the header only declares it, and the unique_ptr
// needs the full type to delete it.
Game::Game() = default;
Game::~Game() = default;
Game* Game::Instance() {
    return s_game.Get();
}

void Game::SetUpOnCreate() {
    s_game = this;
    engine::Scene::Loaded() += {this, &Game::SceneLoaded};
    engine::Frame::On(engine::FramePhase::Late, {this, &Game::FinishFrame});
}
void Game::OnDestroyed() {
    // Has to name the same object and methods as SetUpOnCreate, or the events would go on calling
    // a destroyed component.
    engine::Scene::Loaded() -= {this, &Game::SceneLoaded};
    engine::Frame::Off(engine::FramePhase::Late, {this, &Game::FinishFrame});
    m_currentLevel.reset();
}

void Game::OnAppPaused(bool paused) {
    Moments::Run(paused ? MomentID::Paused : MomentID::Resumed);
}
void Game::OnAppQuit() {
    Moments::Run(MomentID::Ending);
}

void Game::FinishFrame() {
    if (!IsEnabled()) return;
    Moments::Run(MomentID::Frame);
    // Relies on the order of GameStateID: the loading states come before WorldMap and are left
    // out. Error comes after it, but ShowFatalFailurePopup has disabled the component by then.
    if (_gameStateCur >= GameStateID::WorldMap) Moments::Run(MomentID::FrameOfPlay);
}

bool Game::AndroidBackButtonOrESCPressed() {
    return engine::Input::WentBack();
}

void Game::OnSyncError(const std::string&, const std::string&) {
    VGAnalyticsHelper::SendSaveEvent("sync_error_event");
    ShowFatalFailurePopup("Dialogs/SaveFailed");
}

void Game::ShowFatalFailurePopup(const std::string& terms) {
    // "Dialogs/SaveFailed" becomes "Dialogs/SaveFailed_Title" and "Dialogs/SaveFailed_Body";
    // FatalFailurePopup compares against such full titles.
    ShowFatalFailurePopup(terms + "_Title", terms + "_Body");
}
void Game::ShowFatalFailurePopup(std::string title, std::string body) {
    SetEnabled(false);
    SetGameState(GameStateID::Error);
    // Kept in this component because it outlives the scene that is about to go.
    m_fatalFailure = {std::move(title), std::move(body)};
    engine::Scene::Load("Scene__Error"); // the level goes with its scene: it may be what is saving now
}

void Game::SetGameState(GameStateID state) {
    // Setting the same state twice makes the previous state equal to the current one, and the
    // place before it is forgotten.
    _gameStatePrev = _gameStateCur;
    _gameStateCur = state;
    Scenes::Follow(state);
}

Level* Game::CurrentLevel() {
    return s_game ? s_game->m_currentLevel.get() : nullptr;
}
std::string Game::CurrentLevelId() {
    return CurrentLevel() ? CurrentLevel()->ID : "";
}
void Game::SetLevel(std::unique_ptr<Level> level) {
    m_currentLevel = std::move(level);
    ErrorReporting::RecordKey("level", m_currentLevel ? m_currentLevel->ID : "null");
}

bool Game::InAHomeArea() {
    return LevelDataIs([](const LevelData& data) { return data.IsAHomeArea; });
}
bool Game::InAwayLevel() {
    return LevelDataIs([](const LevelData& data) { return data.IsALevel(); });
}
bool Game::InHomeCampArea() {
    // Goes by the level's ID alone, so it also works for a level without data.
    return CurrentLevel() && CurrentLevel()->ID == Globals::k_homeLevelID;
}
bool Game::InAnEventArea() {
    return LevelDataIs([](const LevelData& data) { return data.IsEventLevel(); });
}
bool Game::InAnEventArea_Type1_ResourceCollection() {
    return LevelDataIs(
        [](const LevelData& data) { return data.EventType == EventTypeID::Type1_ResourceCollection; });
}
bool Game::InAnEventArea_Type2_ScorePuzzle() {
    return LevelDataIs(
        [](const LevelData& data) { return data.EventType == EventTypeID::Type2_ScorePuzzle; });
}
bool Game::InAChallengeArea() {
    return LevelDataIs([](const LevelData& data) { return data.IsChallenge; });
}
bool Game::InADragonHouseArea() {
    return LevelDataIs([](const LevelData& data) { return data.EventType == EventTypeID::DragonHouse; });
}

bool Game::IsSimulationPaused() {
    const Level* level = CurrentLevel();
    // Without a level only the player's own pause counts.
    return (level && !level->ShouldSimulateLevel()) || PausedByPlayer;
}
bool Game::CanMakePurchase() {
    return !HalcyraAppConfig::CHILD_MODE_ON() && !NoPurchaseModeOn;
}
bool Game::ScrollLockActive() {
    return ScrollLock_SavedState || InAnEventArea_Type2_ScorePuzzle();
}

static void EndLevel(LevelStateID state) {
    Level* level = Game::CurrentLevel();
    // The first ending stands: Defeated after LevelCompleted changes nothing, nor does the
    // reverse.
    if (level && level->State() != LevelStateID::Complete && level->State() != LevelStateID::Defeat)
        level->SetState(state);
}
void Game::LevelCompleted() {
    EndLevel(LevelStateID::Complete);
}
void Game::Defeated() {
    EndLevel(LevelStateID::Defeat);
}

} // namespace game
