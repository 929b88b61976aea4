#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "ui/hud/HUD_ContainerItem.h"

#include <vector>

namespace engine {
class Label;
class Object;
class Picture;
} // namespace engine

namespace game {

class Component_NGUI_StarQuestInfoPanel;
class Component_NGUI_UITransition;
class Component_UGUI_DrawnObjectIcon;
class Goal;
struct SystemEvent;

// Slides out beside a goal that has begun, is half done or is complete, and says how far it is.
class Component_NGUI_GoalProgressPopup : public engine::Component {
    COMPONENT(Component_NGUI_GoalProgressPopup, engine::Component)
public:
    engine::Ref<engine::Object> m_progressText, m_completeText; // one of them shows
    engine::Ref<engine::Label> m_labelCount;
    FIELDS(Component_NGUI_GoalProgressPopup, m_progressText, m_completeText, m_labelCount)

    void Show(const Goal& goal);
    void Count(const Goal& goal);
};

// One goal at the edge of the screen: what it is about, how far it is, and a mark once it is done.
class HUD_StarQuestItem : public engine::Component {
    COMPONENT(HUD_StarQuestItem, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> Count;
    engine::Ref<engine::Picture> Ring; // as full as the goal
    engine::Ref<engine::Object> Star;  // in place of the count, when a single step is enough
    engine::Ref<engine::Object> ContainerInProgress, ContainerComplete;
    engine::Ref<engine::Object> ContainerNew, Hand;
    engine::Ref<Component_NGUI_GoalProgressPopup> ProgressToaster;
    FIELDS(HUD_StarQuestItem, Icon, Count, Ring, Star, ContainerInProgress, ContainerComplete, ContainerNew,
           Hand, ProgressToaster)

    void SetGoalButtonState(const Goal* goal); // null hides it
    void PlayProgressFeedback(const Goal& goal);
    void PlayCompleteFeedback(const Goal& goal, float delay); // and gives the reward
    void MarkAsNew(bool isNew);                               // the player hasn't read what it is about
    void CallForTap(bool calls, bool showsHand);              // once it is done: the next one comes then
    bool IsShown() const;
    bool Shows(const Goal& goal) const;
    bool HasMissedCompletion(const Goal& goal) const; // it was done while the buttons were hidden
    void ShowCount(const Goal& goal);
    void TellStage(const Goal& goal); // when it is a new one

private:
    void ShowCompletion(const Goal& goal);

    const Goal* m_goal = nullptr;
    const Goal* m_completionToTell = nullptr; // soon
    int m_toldStage = 0;
};

// The goals of the current level that earn stars.
class HUD_StarQuests : public engine::Component {
    COMPONENT(HUD_StarQuests, engine::Component)
public:
    std::vector<engine::Ref<HUD_StarQuestItem>> QuestItems;
    engine::Ref<Component_NGUI_StarQuestInfoPanel> Universal_Goals_InfoPanel;
    FIELDS(HUD_StarQuests, QuestItems, Universal_Goals_InfoPanel)

    void OnClick_InfoPanelToggle(int goalIndex);
    METHODS(HUD_StarQuests, OnClick_InfoPanelToggle)

    void OnEnabled() override;
    void OnDisabled() override;
    void Tick() override;

private:
    void OnStarQuestActivated(const SystemEvent& event);
    void OnStarQuestProgress(const SystemEvent& event);
    void OnStarQuestComplete(const SystemEvent& event);
    void ShowGoals();
    void TellCompletion(int goalIndex, const Goal& goal, float delay);
    void TellWhatWasMissed();
    void GoOnFrom(int goalIndex);
    void MarkFirstNewGoal();
    HUD_StarQuestItem* ItemAt(int goalIndex) const; // null, and a report, when there are fewer

    bool m_isQuiet = false; // something else asks for the player
    double m_nextLook = 0;
};

// All stars that the player has, in the camp.
class HUD_StarQuestTotal : public HUD_ContainerItem {
    COMPONENT(HUD_StarQuestTotal, HUD_ContainerItem)
public:
    engine::Ref<engine::Object> StarTally_Obj;
    engine::Ref<engine::Label> StarTally_Label;
    engine::Ref<Component_NGUI_UITransition> StarTally_RaysTransitioner; // for each new star
    FIELDS(HUD_StarQuestTotal, StarTally_Obj, StarTally_Label, StarTally_RaysTransitioner)

    void OnClick_StarQuestTotal();
    METHODS(HUD_StarQuestTotal, OnClick_StarQuestTotal)

    void Subscribe() override;
    void Unsubscribe() override;
    void OnLevelLoaded() override { TryUpdateHomeStarTally(false); }
    void OnEnabled() override;

private:
    void OnStarQuestComplete(const SystemEvent& event);
    void TryUpdateHomeStarTally(bool playFeedback);
};
void ExplainStarTotal();

} // namespace game
