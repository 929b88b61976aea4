#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Component.h"

#include <memory>
#include <string>

namespace game {

class Level;
struct LevelData;

ENUM(GameStateID, int, GameLoad = 0, LoadingLevel, LoadingWorldMap, LoadingFriendCamp,
     LoadingDragonMissionsWorldMap, WorldMap, InLevel, InFriendCamp, InDragonMissionsWorldMap, Error)

ENUM(SceneID, int, APP_LOADER = 0, GAME_LOADER, SCENE_SWITCH, Scene_Level, Scene_WorldMap, Scene_Camp,
     Scene_DragonMissions_WorldMap, Scene__Error)

// The session: where the player is, and the level being played. Survives scene changes.
class Game : public engine::Component {
    COMPONENT(Game, engine::Component)
public:
    Game();
    ~Game() override;
    static Game* Instance(); // null before start-up

    static GameStateID GameState() { return _gameStateCur; }
    static GameStateID PreviousGameState() { return _gameStatePrev; }
    static void SetGameState(GameStateID state);

    // The level being played, or null.
    static Level* CurrentLevel();
    static std::string CurrentLevelId(); // or ""
    void SetLevel(std::unique_ptr<Level> level);

    // To another place. What is left is saved first, and a cover hides the change; while one is under way,
    // further requests are refused. A level that can't be opened is reported and leads to the world map.
    void EnterLevel(std::shared_ptr<LevelData> data);
    static void LoadLevel(const std::string& levelID);
    static void Request_LoadHome(); // the camp
    static void Request_LoadWorldMap();

    // Where the player is. All answer false while there is no level.
    static bool OnAWorldMap() {
        return _gameStateCur == GameStateID::WorldMap ||
               _gameStateCur == GameStateID::InDragonMissionsWorldMap;
    }
    static bool InWorld() { return _gameStateCur == GameStateID::WorldMap; }
    static bool InAHomeArea();
    static bool InAwayLevel();
    static bool InLevelOrHome() { return InAHomeArea() || InAwayLevel(); }
    static bool InHomeCampArea();
    static bool InAnEventArea();
    static bool InAnEventArea_Type1_ResourceCollection();
    static bool InAnEventArea_Type2_ScorePuzzle();
    static bool InAChallengeArea();
    static bool InADragonHouseArea();

    static bool IsSimulationPaused();
    static bool CanMakePurchase();
    static bool ScrollLockActive();
    static bool AndroidBackButtonOrESCPressed(); // released in this frame

    static void AnswerBackKey();
    static void SavePlace(); // the level or the map, with all that belongs to the player

    void OnSyncError(const std::string& code, const std::string& message); // the saves can't be written
    // The game stops where it is; the player can only read why, and leave. The terms begin so.
    void ShowFatalFailurePopup(const std::string& terms);
    void ShowFatalFailurePopup(std::string title, std::string body);

    // The level ends, unless it has ended already.
    void LevelCompleted();
    void Defeated();

    static inline bool PausedByPlayer = false;
    static inline bool NoPurchaseModeOn = false;
    static inline bool ScrollLock_SavedState = true;
    static inline bool IsChangingScenes = false;
    static inline std::string GamePreviouslyExitedOnLevelID; // "" when it wasn't in a level
    static inline std::string m_mostRecentLevelID;           // that was played in this run, or ""
    // For the world map: the level that was won just now, also when it was the first time; or "".
    static inline std::string m_levelJustWon, m_levelIDJustCompletedForFirstTime;
    static inline int DaysSinceLastSession = 0;
    static inline std::string m_levelJustReset; // that the player wants to begin again, or ""

    // Settings of the player and of the remote configuration that rules of the board read.
    static inline bool CampMergeRequiresOverlapToInitiate = false;
    static inline bool CampAllowChainReactions = true;
    static inline bool PreferDragonMerge5 = false;
    static inline bool TapConfirmSettingOn = false;
    static inline bool TutorialOn = true;
    static inline bool CampAutonomyOn = true; // dragons act by themselves

    void SetUpOnCreate() override;
    void OnAppPaused(bool paused) override;
    void OnAppQuit() override;
    void OnDestroyed() override;

private:
    bool StartChange(GameStateID loading, const std::string& text);
    engine::Routine LeaveWhenCovered(std::string scene);
    void SceneLoaded(const std::string& scene);
    void OpenLevel();
    void OpenWorldMap();
    void Arrive(GameStateID place);
    static void GoBack();
    void FinishFrame(); // after everything else of the frame

    static inline GameStateID _gameStateCur = GameStateID::GameLoad;
    static inline GameStateID _gameStatePrev = GameStateID::GameLoad;
    std::unique_ptr<Level> m_currentLevel;
    std::shared_ptr<LevelData> m_levelToEnter;
    struct {
        std::string title, body;
    } m_fatalFailure;
};

} // namespace game
