#include "levels/data/LevelData.h"
#include "levels/goals/Goal.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

void LevelData::AddGoal(Goal& goal) {
    if (!AllGoalsIDMap.Add(goal.LocalID, &goal))
        GuiManager::ErrorMessage("HUMAN ERROR: 2+ goals in level " + LevelID + " have the same local ID of " +
                                 goal.LocalID);
    const bool hasChain = goal.ChainID != GoalChainID::NONE;
    if (goal.IsFogGoal()) {
        if (!FogGoals.Add(goal.FogGroup, &goal))
            GuiManager::ErrorMessage("The fog " + engine::EnumName(goal.FogGroup) + " of level " + LevelID +
                                     " has more than one goal.");
    } else if (hasChain && SupportsChainGoals()) {
        ChainGoals[goal.ChainID].push_back(&goal);
        goal.ChainQuestNumber = int(ChainGoals[goal.ChainID].size());
    } else if (!hasChain && !SupportsChainGoals())
        ActiveStarGoals.push_back(&goal);
    else
        GuiManager::ErrorMessage(hasChain ? "Normal Levels aren't supposed to have goals with Chain IDs set! "
                                            "They are only supposed to have a max of 3 goals!"
                                          : LevelID + " requires that the normal goals have a Chain ID set.");
}

void LevelData::TryUpdateActiveGoalSetIfChainsExist() {
    if (!SupportsChainGoals()) return;
    ActiveStarGoals.clear();
    for (const auto& [id, chain] : ChainGoals) {
        const auto open = std::ranges::find(chain, false, &Goal::Complete);
        if (open != chain.end()) ActiveStarGoals.push_back(*open);
    }
}

int LevelData::CountCompleteGoalsInList(const Goals& goals) {
    return int(std::ranges::count(goals, true, &Goal::Complete));
}

int LevelData::GoalsCompleteInAllChains() const {
    int complete = 0;
    for (const auto& [id, chain] : ChainGoals) complete += CountCompleteGoalsInList(chain);
    return complete;
}

bool LevelData::HasUncompletedGoals(GoalChainID id) const {
    const auto chain = ChainGoals.find(id);
    return chain != ChainGoals.end() && CountCompleteGoalsInList(chain->second) < int(chain->second.size());
}

LevelData::Goals LevelData::AllStarGoals() const {
    if (!SupportsChainGoals()) return ActiveStarGoals;
    Goals all;
    for (const auto& [id, chain] : ChainGoals) all.insert(all.end(), chain.begin(), chain.end());
    return all;
}

// The rooms of the dragon house have chains, but only the goals that are shown count there.
static bool StarsAreInChains(const LevelData& level) {
    return level.IsAHomeArea || level.IsEventLevel();
}
int LevelData::MaxStars() const {
    return int(StarsAreInChains(*this) ? AllStarGoals().size() : ActiveStarGoals.size());
}
int LevelData::GetNumStarGoalsComplete() const {
    return StarsAreInChains(*this) ? GoalsCompleteInAllChains() : CountCompleteGoalsInList(ActiveStarGoals);
}

} // namespace game
