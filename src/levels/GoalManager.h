#pragma once

#include <vector>

namespace game {

class DrawnObject;

// Goals of the current level. The board tells it what goals can't see on the game-action bus.
class GoalManager {
public:
    static void CheckForLevelCompletion(const std::vector<DrawnObject*>& allOfThisType);
    static void HaveObjects(DrawnObject* newObject);
    static void DragonPowerChanged();
    static void HealLandCell();
    static void AllLandHealed();
    static void MatchOnDeadLand(DrawnObject* object);
    static void ZomblinKilled();
};

} // namespace game
