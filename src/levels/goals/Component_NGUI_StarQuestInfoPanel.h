#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
class Object;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class Goal;
struct SystemEvent;

// What one of the level's goals asks for, and the way past it.
class Component_NGUI_StarQuestInfoPanel : public engine::Component {
    COMPONENT(Component_NGUI_StarQuestInfoPanel, engine::Component)
public:
    engine::Ref<engine::Label> Universal_Goals_GoalTitle, Universal_Goals_GoalText, Universal_Goals_HelpText,
        Universal_Goals_ObjectiveCount, Universal_Goals_RewardItemName, Universal_Goals_SkipQuestCost;
    engine::Ref<engine::Object> Universal_Goals_RewardContainerObj, Universal_Goals_NextGoalButton,
        Universal_Goals_SkipQuestPanel, Universal_Goals_CompleteStamp;
    engine::Ref<Component_UGUI_DrawnObjectIcon> GoalIcon_DrawnObject, UniversalGoals_RewardIcon_DrawnObject;
    FIELDS(Component_NGUI_StarQuestInfoPanel, Universal_Goals_GoalTitle, Universal_Goals_GoalText,
           Universal_Goals_HelpText, Universal_Goals_ObjectiveCount, Universal_Goals_RewardItemName,
           Universal_Goals_SkipQuestCost, Universal_Goals_RewardContainerObj, Universal_Goals_NextGoalButton,
           Universal_Goals_SkipQuestPanel, Universal_Goals_CompleteStamp, GoalIcon_DrawnObject,
           UniversalGoals_RewardIcon_DrawnObject)

    void ToggleGoalInfoPanel(int goalIndex); // the same one again closes it
    void Hide();
    static void HideShown();
    Goal* ShownGoal() const; // or null
    void OnClick_SkipQuest();
    void OnClick_NextQuest();
    METHODS(Component_NGUI_StarQuestInfoPanel, Hide, OnClick_SkipQuest, OnClick_NextQuest)

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void Tick() override;
    void OnDisabled() override;

private:
    static constexpr int k_NO_ACTIVE_GOAL_PANEL = -1;

    void OnGoalChanged(const SystemEvent&);
    void Render(const Goal& goal);
    void RenderReward(const Goal& goal);

    int m_activeGoalInfoPanel = k_NO_ACTIVE_GOAL_PANEL;
    bool m_isTipOpen = false;
};

} // namespace game
