#include "levels/GoalManager.h"

#include "engine/base/Pending.h"

namespace game {

void GoalManager::CheckForLevelCompletion(const std::vector<DrawnObject*>&) {
    PENDING("completion objects don't win a level");
}
void GoalManager::HaveObjects(DrawnObject*) { PENDING("goals that ask to have objects don't advance"); }
void GoalManager::DragonPowerChanged() { PENDING("dragon-power goals don't advance"); }
void GoalManager::HealLandCell() { PENDING("goals that count healed cells don't advance"); }
void GoalManager::AllLandHealed() { PENDING("the goal to heal all land isn't satisfied"); }
void GoalManager::MatchOnDeadLand(DrawnObject*) { PENDING("goals for merges on dead land don't advance"); }
void GoalManager::ZomblinKilled() { PENDING("goals that count beaten zomblins don't advance"); }

} // namespace game
