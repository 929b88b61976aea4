#pragma once

#include <string>
#include <vector>

namespace game {

class DrawnObject;
class ExcelRowData;
class Goal;
enum class GameActionTypeID : int;

// Owns all goals, advances those of the current level and decides when it is won.
class GoalManager {
public:
    static void Init(); // once: listens to what happens on the board
    static void LoadGoals();
    static void AddGoalsOfRerun(const std::string& baseLevelID, const std::string& levelID);

    // Null without a level.
    static const std::vector<Goal*>* StarGoals();
    static Goal* GetActiveStarQuest(int goalIndex);

    // Nothing counts while a level is being built.
    static void DisableGoalProgression() { s_progressAllowedLock = false; }
    static void EnableGoalProgression();
    static bool ProgressAllowed();

    // The board tells it what goals can't see on the game-action bus.
    static void CheckForLevelCompletion(const std::vector<DrawnObject*>& allOfThisType);
    static void HaveObjects(DrawnObject* newObject);
    static void HomeLoaded_RefreshHaveObjectGoals();
    static void DragonPowerChanged();
    static void MoodPointsChanged(int total); // of the dragon house
    static void HealLandCell();
    static void AllLandHealed();
    static void MatchOnDeadLand(DrawnObject* object);
    static void ZomblinKilled();
    static void ScoreUpdated();

    static void RefreshActiveGoals();
    static bool TryActivateNextQuest(int goalIndex); // false: the one there isn't complete

private:
    static void OnGameAction(GameActionTypeID action, DrawnObject* target, int actionCount);
    static void ObjectBecameAlive(DrawnObject* object);

    static inline bool s_progressAllowedLock = false;
};

} // namespace game
