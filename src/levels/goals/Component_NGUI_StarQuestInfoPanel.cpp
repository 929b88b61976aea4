#include "levels/goals/Component_NGUI_StarQuestInfoPanel.h"

#include "board/PlaceRules.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/grid/Board.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/EconomyTypes.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/ends/LostChances.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/PopupManager.h"

#include <utility>

namespace game {

REGISTER_COMPONENT(Component_NGUI_StarQuestInfoPanel)

// So that the back key closes the panel before it offers to leave the level.
void Component_NGUI_StarQuestInfoPanel::SetUpOnCreate() {
    Owner()->GetOrAdd<CloseWithBackButton>()->HideCallback = {this, &Component_NGUI_StarQuestInfoPanel::Hide};
}
static engine::Ref<Component_NGUI_StarQuestInfoPanel> s_shown;

void Component_NGUI_StarQuestInfoPanel::OnEnabled() {
    s_shown = this;
    m_isTipOpen = TomeTipManager::AnyTutorialShowing();
    for (const auto event : {SystemEventType::StarQuestProgress, SystemEventType::StarQuestComplete})
        SystemEventManager::Instance().Subscribe(event,
                                                 {this, &Component_NGUI_StarQuestInfoPanel::OnGoalChanged});
}
void Component_NGUI_StarQuestInfoPanel::OnDisabled() {
    for (const auto event : {SystemEventType::StarQuestProgress, SystemEventType::StarQuestComplete})
        SystemEventManager::Instance().Unsubscribe(event,
                                                   {this, &Component_NGUI_StarQuestInfoPanel::OnGoalChanged});
    m_activeGoalInfoPanel = k_NO_ACTIVE_GOAL_PANEL;
}

void Component_NGUI_StarQuestInfoPanel::OnGoalChanged(const SystemEvent&) {
    if (const Goal* goal = GoalManager::GetActiveStarQuest(m_activeGoalInfoPanel)) Render(*goal);
}

void Component_NGUI_StarQuestInfoPanel::ToggleGoalInfoPanel(int goalIndex) {
    if (goalIndex == m_activeGoalInfoPanel) return Hide();
    Goal* goal = GoalManager::GetActiveStarQuest(goalIndex);
    if (!goal) return;
    goal->EverViewed = true;
    InLevel_UIEventHandler::HideToWinInfoPanel();
    InLevel_UIEventHandler::HideBanner();
    Owner()->SetActive(true);
    m_activeGoalInfoPanel = goalIndex;
    Render(*goal);
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
}

void Component_NGUI_StarQuestInfoPanel::Hide() {
    Owner()->SetActive(false);
}
void Component_NGUI_StarQuestInfoPanel::HideShown() {
    if (s_shown) s_shown->Hide();
}
// Whoever plays on has read it, and a tip that comes asks for him alone.
void Component_NGUI_StarQuestInfoPanel::Tick() {
    const bool tipComes = !std::exchange(m_isTipOpen, TomeTipManager::AnyTutorialShowing()) && m_isTipOpen;
    if (tipComes || MasterObjectMover::IsDraggingObject()) Hide();
}

Goal* Component_NGUI_StarQuestInfoPanel::ShownGoal() const {
    return GoalManager::GetActiveStarQuest(m_activeGoalInfoPanel);
}

// Camps have three rows of goals, each with a name.
static std::string TitleOf(const Goal& goal) {
    const char* term = goal.ChainID == GoalChainID::A   ? "Script/Goal_CreationTitle"
                       : goal.ChainID == GoalChainID::B ? "Script/Goal_ActionTitle"
                                                        : "Script/Goal_FlourishTitle";
    const bool isInChain = PlaceRules::Here().goalsComeInRows;
    return Localization::Translate(isInChain ? term : "Script/Goal_QuestTitle") + " " +
           std::to_string(isInChain ? goal.ChainQuestNumber : goal.UIIndex() + 1);
}

// What is still to be healed counts by cells, also under fog.
static std::string CountOf(const Goal& goal) {
    if (goal.Complete) return {};
    if (goal.GoalType == GameActionTypeID::HealAllLand) {
        const Board& board = *Board::Instance();
        return std::to_string(board.GetHealedCellCount() + board.Fog()->CountAliveFoggedCells(board.Map())) +
               " / " + std::to_string(board.TotalGroundCells());
    }
    return goal.TimesToComplete > 1 ? goal.CountLabelText() : "";
}

void Component_NGUI_StarQuestInfoPanel::Render(const Goal& goal) {
    const std::string help = goal.Complete        ? ""
                             : IsOutOfReach(goal) ? Localization::Translate("Goals/OutOfReach")
                                                  : goal.HelpText(),
                      count = CountOf(goal);
    UIUtils::SafeSetText(Universal_Goals_GoalTitle, TitleOf(goal));
    UIUtils::SafeSetText(Universal_Goals_GoalText, goal.Text());
    UIUtils::SafeSetText(Universal_Goals_HelpText, help);
    UIUtils::SafeSetActive(Universal_Goals_HelpText, !help.empty());
    UIUtils::SafeSetText(Universal_Goals_ObjectiveCount, count);
    UIUtils::SafeSetActive(Universal_Goals_ObjectiveCount, !count.empty());
    UIUtils::SafeSetActive(Universal_Goals_CompleteStamp, goal.Complete);
    UIUtils::SafeSetActive(GoalIcon_DrawnObject, goal.HasIcon());
    if (GoalIcon_DrawnObject && goal.HasIcon())
        GoalIcon_DrawnObject->CreateLayeredObject(goal.IconPrefabName, true);
    UIUtils::SafeSetText(Universal_Goals_SkipQuestCost, std::to_string(goal.SkipCostGems));
    UIUtils::SafeSetActive(Universal_Goals_SkipQuestPanel, goal.CanPayToSkip() && !goal.Complete);
    UIUtils::SafeSetActive(Universal_Goals_NextGoalButton,
                           goal.Complete && Game::CurrentLevel()->Data->HasUncompletedGoals(goal.ChainID));
    RenderReward(goal);
}

void Component_NGUI_StarQuestInfoPanel::RenderReward(const Goal& goal) {
    const MatchObjectDefinition* reward = MatchObjectDefinition::Find(goal.GetNormalRewardPrefab());
    UIUtils::SafeSetActive(Universal_Goals_RewardContainerObj, PlaceRules::Here().showsGoalRewards);
    UIUtils::SafeSetText(Universal_Goals_RewardItemName,
                         reward ? reward->Name() + " " + reward->GetVisibleLevelTextShortParenthetical()
                                : "-");
    UIUtils::SafeSetActive(UniversalGoals_RewardIcon_DrawnObject, reward != nullptr);
    if (UniversalGoals_RewardIcon_DrawnObject && reward)
        UniversalGoals_RewardIcon_DrawnObject->CreateLayeredObject(reward->PrefabName, true);
}

// It may have been reached, or have made way for the next, while the question stood there.
static void SkipForGems(int goalIndex, const std::string& id) {
    Goal* goal = GoalManager::GetActiveStarQuest(goalIndex);
    if (!goal || goal->LocalID != id || goal->Complete) return;
    const Price price{.currency = CurrencyID::Premium,
                      .amount = goal->SkipCostGems,
                      .type = EnumEconSpendType::SKIP_GOAL,
                      .name = goal->LocalID,
                      .id = engine::EnumName(goal->GoalType)};
    VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        goal->Skip(false);
        return true;
    });
}

// Reached goals have the way on in this place, so a tap too many must not cost gems.
void Component_NGUI_StarQuestInfoPanel::OnClick_SkipQuest() {
    const Goal* goal = ShownGoal();
    if (!goal || !goal->CanPayToSkip() || goal->Complete) return;
    const Action skip([index = m_activeGoalInfoPanel, id = goal->LocalID] { SkipForGems(index, id); });
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Dialogs/Grinding_Beacon_Mission_Option_Complete", goal->Text(),
                           CurrencyID::Premium, goal->SkipCostGems, true, nullptr, false, skip),
                       PopupAdditionMode::STACK);
}

void Component_NGUI_StarQuestInfoPanel::OnClick_NextQuest() {
    const int goalIndex = m_activeGoalInfoPanel;
    Hide();
    if (!GoalManager::TryActivateNextQuest(goalIndex)) return;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::StarQuestActivated, goalIndex);
    AudioManager::Play(SoundClipId::SFX_ShortCelebration_1);
}

} // namespace game
