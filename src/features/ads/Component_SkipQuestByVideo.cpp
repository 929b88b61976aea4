/*
 * Lets a video stand in for the gems that skip the goal shown in the panel above this object. Each
 * tick compares the goal on show with the one last offered, and sets up or withdraws the toggler
 * only when that has changed. A click starts the video, and its reward looks the goal up again by
 * ID before skipping it.
 */
#include "features/ads/Component_SkipQuestByVideo.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "features/ads/Component_W2E_Toggler.h"
#include "features/ads/W2EManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/goals/Component_NGUI_StarQuestInfoPanel.h"
#include "levels/goals/Goal.h"

namespace game {

REGISTER_COMPONENT(Component_SkipQuestByVideo)

Goal* Component_SkipQuestByVideo::ShownGoal() const {
    const auto* panel = Owner()->GetInParents<Component_NGUI_StarQuestInfoPanel>();
    Goal* goal = panel ? panel->ShownGoal() : nullptr;
    return goal && goal->CanPayToSkip() && !goal->Complete ? goal : nullptr;
}

void Component_SkipQuestByVideo::Tick() {
    const Goal* goal = ShownGoal();
    if (std::exchange(m_offeredFor, goal) == goal || !Toggler) return;
    if (!goal) return Toggler->Withdraw();
    // The price is copied into the function, so the toggler can render later without touching the
    // goal.
    Toggler->Init([cost = goal->SkipCostGems] { return cost; }, true);
}

void Component_SkipQuestByVideo::OnClick_W2ESkipQuest() {
    Goal* goal = ShownGoal();
    if (!goal) return;
    VGAnalyticsHelper::SendQuestEvent(goal->LevelID, goal->LocalID, "rewarded_click");
    // Holds the two IDs and no pointer to the goal, because the level may have changed by the time
    // this runs.
    const auto skip = [place = goal->LevelID, id = goal->LocalID] {
        const Level* level = Game::CurrentLevel(); // the player may have left it during the video
        Goal* const* skipped =
            level && level->ID == place && level->Data ? level->Data->AllGoalsIDMap.Find(id) : nullptr;
        if (!skipped || (*skipped)->Complete) return false;
        (*skipped)->Skip(true);
        return true;
    };
    W2EManager::Instance().TryPlayW2EVideo(W2EManager::Feature::QuestSkip, goal->SkipCostGems, skip);
}

} // namespace game
