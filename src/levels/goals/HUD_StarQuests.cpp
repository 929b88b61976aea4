#include "levels/goals/HUD_StarQuests.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/PlaceRules.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/events/SystemEventManager.h"
#include "framework/events/SystemEventsDataModels.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/Component_NGUI_StarQuestInfoPanel.h"
#include "levels/goals/Goal.h"
#include "levels/goals/GoalManager.h"
#include "presentation/hints/Calls.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/Component_NGUI_UITransition.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_GoalProgressPopup)
REGISTER_COMPONENT(HUD_StarQuestItem)
REGISTER_COMPONENT(HUD_StarQuests)
REGISTER_COMPONENT(HUD_StarQuestTotal)

static const HudButton s_starQuestButtons(
    {.look = "hud/StarQuests", .group = HudGroup::Goals, .order = 3, .places = HudButton::AnyLevel()});
static const HudButton s_starTotalButton({.look = "hud/StarTotal",
                                          .group = HudGroup::Goals,
                                          .order = 4,
                                          .places = {HudButtonInfo::InHomeCampLevel}});

// --- One goal ---

void Component_NGUI_GoalProgressPopup::Show(const Goal& goal) {
    const Level* level = Game::CurrentLevel();
    if (!level || level->State() == LevelStateID::Complete) return; // the tally tells it
    UIUtils::SafeSetActive(m_progressText, !goal.Complete);
    UIUtils::SafeSetActive(m_completeText, goal.Complete);
    Count(goal);
    UIUtils::SafeSetActive(m_labelCount.Get(), goal.TimesToComplete > 1 && !goal.Complete);
    Get<Component_NGUI_UITransition>()->Show();
}
void Component_NGUI_GoalProgressPopup::Count(const Goal& goal) {
    UIUtils::SafeSetText(m_labelCount, goal.CountLabelText());
}

// The count stands under the goal. A word besides is worth only that it has begun, and that half is done.
static int StageOf(const Goal& goal) {
    return goal.TimesDoneSoFar * 2 >= goal.TimesToComplete ? 2 : goal.TimesDoneSoFar > 0 ? 1 : 0;
}

void HUD_StarQuestItem::SetGoalButtonState(const Goal* goal) {
    if (goal && goal != m_goal) m_toldStage = StageOf(*goal);
    m_goal = goal;
    Owner()->SetActive(goal != nullptr);
    if (!goal) return;
    UIUtils::SafeSetActive(Icon, goal->HasIcon());
    if (Icon && goal->HasIcon()) Icon->CreateLayeredObject(goal->IconPrefabName, true);
    ShowCount(*goal);
    UIUtils::SafeSetActive(ContainerInProgress, !goal->Complete);
    UIUtils::SafeSetActive(ContainerComplete, goal->Complete);
}

void HUD_StarQuestItem::ShowCount(const Goal& goal) {
    UIUtils::SafeSetText(Count, goal.CountLabelText());
    UIUtils::SafeSetActive(Count.Get(), goal.TimesToComplete > 1);
    UIUtils::SafeSetActive(Star, goal.TimesToComplete <= 1);
    UIUtils::SafeSetFillAmount(Ring, float(goal.TimesDoneSoFar) / float(std::max(goal.TimesToComplete, 1)));
}

void HUD_StarQuestItem::MarkAsNew(bool isNew) {
    UIUtils::SafeSetActive(ContainerNew, isNew);
}
void HUD_StarQuestItem::CallForTap(bool calls, bool showsHand) {
    UIUtils::SafeSetActive(Hand, showsHand);
    if (!ContainerComplete) return;
    auto* hops = ContainerComplete->GetOrAdd<ClipPlayer>();
    calls ? hops->Play("calls") : hops->Stop("calls");
}
bool HUD_StarQuestItem::IsShown() const {
    return Owner()->IsActiveInScene();
}
bool HUD_StarQuestItem::HasMissedCompletion(const Goal& goal) const {
    return m_goal == &goal && goal.Complete && m_completionToTell != &goal && ContainerComplete &&
           !ContainerComplete->IsActive();
}

void HUD_StarQuestItem::TellStage(const Goal& goal) {
    const int stage = StageOf(goal);
    if (ProgressToaster) ProgressToaster->Count(goal); // it may still be there from the last one
    if (stage > m_toldStage && ProgressToaster) ProgressToaster->Show(goal);
    m_toldStage = stage;
}

bool HUD_StarQuestItem::Shows(const Goal& goal) const {
    return m_goal == &goal && IsShown();
}

// The merge that counted is seen first. The player may be elsewhere by then.
static Routine ShowProgress(Ref<HUD_StarQuestItem> item, const Goal* goal) {
    co_await Seconds{1.5f};
    if (!item || !item->Shows(*goal) || !item->ContainerInProgress || goal->Complete) co_return;
    item->ShowCount(*goal);
    item->TellStage(*goal);
    Tween::PunchScale(item->Owner(), {0.15f, 0.15f}, 0.5f);
    Template::Create("ParticleRoot_GoalProgressUI", item->ContainerInProgress);
    AudioManager::Play(SoundClipId::SFX_QuestProgressed);
}
void HUD_StarQuestItem::PlayProgressFeedback(const Goal& goal) {
    Routines::StartPersistent(ShowProgress(this, &goal));
}

void HUD_StarQuestItem::PlayCompleteFeedback(const Goal& goal, float delay) {
    m_completionToTell = &goal;
    Tween::Delay(Owner(), delay, [this, &goal] {
        m_completionToTell = nullptr;
        if (Shows(goal)) ShowCompletion(goal);
    });
}
void HUD_StarQuestItem::ShowCompletion(const Goal& goal) {
    SetGoalButtonState(&goal);
    if (ProgressToaster) ProgressToaster->Show(goal);
    Tween::PunchScale(Owner(), {0.25f, 0.25f}, 0.6f);
    Template::Create("ParticleRoot_GoalCompleteUI", ContainerComplete);
    AudioManager::Play(SoundClipId::SFX_QuestComplete);
}

// --- All of them ---

void HUD_StarQuests::OnEnabled() {
    auto& events = SystemEventManager::Instance();
    events.Subscribe(SystemEventType::StarQuestActivated, {this, &HUD_StarQuests::OnStarQuestActivated});
    events.Subscribe(SystemEventType::StarQuestProgress, {this, &HUD_StarQuests::OnStarQuestProgress});
    events.Subscribe(SystemEventType::StarQuestComplete, {this, &HUD_StarQuests::OnStarQuestComplete});
    TellWhatWasMissed();
}
void HUD_StarQuests::OnDisabled() {
    auto& events = SystemEventManager::Instance();
    events.Unsubscribe(SystemEventType::StarQuestActivated, {this, &HUD_StarQuests::OnStarQuestActivated});
    events.Unsubscribe(SystemEventType::StarQuestProgress, {this, &HUD_StarQuests::OnStarQuestProgress});
    events.Unsubscribe(SystemEventType::StarQuestComplete, {this, &HUD_StarQuests::OnStarQuestComplete});
}

HUD_StarQuestItem* HUD_StarQuests::ItemAt(int goalIndex) const {
    if (goalIndex >= 0 && goalIndex < int(QuestItems.size())) return QuestItems[std::size_t(goalIndex)];
    GuiManager::ErrorMessage("The heads-up display has no place for the goal " + std::to_string(goalIndex));
    return nullptr;
}

static constexpr float k_untilNextGoal = 2.5f; // its star is admired first
static constexpr int k_starsThatGoOn = 3;      // the next goals come by themselves; later ones wait for a tap
static constexpr int k_starsWithHand = 5;      // until then it shows where to tap

// The camp begins with a single goal. Each of the first stars brings another beside it.
static bool IsShownYet(int goalIndex) {
    return !Game::InHomeCampArea() || goalIndex <= Game::CurrentLevel()->Data->GoalsCompleteInAllChains();
}
static const Goal* ShownGoal(int goalIndex) {
    return IsShownYet(goalIndex) ? GoalManager::GetActiveStarQuest(goalIndex) : nullptr;
}

void HUD_StarQuests::OnStarQuestActivated(const SystemEvent&) {
    ShowGoals();
}
void HUD_StarQuests::ShowGoals() {
    for (int i = 0; i < int(QuestItems.size()); ++i) {
        HUD_StarQuestItem* item = ItemAt(i);
        if (!item) continue;
        const bool wasShown = item->IsShown();
        item->SetGoalButtonState(ShownGoal(i));
        if (!wasShown && item->IsShown()) Tween::PunchScale(item->Owner(), {0.25f, 0.25f}, 0.6f);
    }
    MarkFirstNewGoal();
}

void HUD_StarQuests::Tick() {
    if (Time::Now() < m_nextLook) return;
    m_nextLook = Time::Now() + 0.5;
    if (Game::CurrentLevel() && Calls::IsTaken() != m_isQuiet) MarkFirstNewGoal();
}

// One at a time: three marks would ask for nothing in particular. But each star that waits in the camp has
// one, and the first of them a hand.
void HUD_StarQuests::MarkFirstNewGoal() {
    const LevelData& level = *Game::CurrentLevel()->Data;
    const int stars = Game::InHomeCampArea() ? level.GoalsCompleteInAllChains() : 0;
    const auto waitsForTap = [&](const Goal* goal) {
        return stars > k_starsThatGoOn && goal && goal->Complete && level.HasUncompletedGoals(goal->ChainID);
    };
    m_isQuiet = Calls::IsTaken();
    bool mayBeNew = !m_isQuiet && (Game::InHomeCampArea() || !level.EverCompleted()) &&
                    std::ranges::none_of(*GoalManager::StarGoals(), waitsForTap);
    bool mayShowHand = !m_isQuiet && stars <= k_starsWithHand && Game::TutorialOn;
    for (int i = 0; i < int(QuestItems.size()); ++i) {
        const Goal* goal = ShownGoal(i);
        const bool isNew = mayBeNew && goal && !goal->Complete && !goal->EverViewed;
        const bool waits = !m_isQuiet && waitsForTap(goal);
        if (HUD_StarQuestItem* item = ItemAt(i)) {
            item->MarkAsNew(isNew || waits);
            item->CallForTap(waits, waits && mayShowHand);
        }
        if (isNew) mayBeNew = false;
        if (waits) mayShowHand = false;
    }
}

void HUD_StarQuests::OnStarQuestProgress(const SystemEvent& event) {
    const auto* progress = event.DataAs<StarQuestProgress>();
    if (!progress || progress->goal->GoalType == GameActionTypeID::Score) return; // the score shows itself
    if (HUD_StarQuestItem* item = ItemAt(progress->goalIndex)) item->PlayProgressFeedback(*progress->goal);
}

void HUD_StarQuests::OnStarQuestComplete(const SystemEvent& event) {
    if (const auto* done = event.DataAs<StarQuestComplete>())
        TellCompletion(done->goalIndex, *done->goal, done->feedbackDelay);
}
void HUD_StarQuests::TellCompletion(int goalIndex, const Goal& goal, float delay) {
    if (HUD_StarQuestItem* item = ItemAt(goalIndex)) item->PlayCompleteFeedback(goal, delay);
    MarkFirstNewGoal();
    if (Game::InHomeCampArea())
        Tween::Delay(Owner(), delay + k_untilNextGoal, [this, goalIndex] { GoOnFrom(goalIndex); });
}
// A quick player merges while the view still glides, and all buttons are hidden.
void HUD_StarQuests::TellWhatWasMissed() {
    constexpr float k_untilButtonsStand = 0.5f;
    if (!Game::CurrentLevel()) return;
    for (int i = 0; i < int(QuestItems.size()); ++i) {
        const Goal* goal = ShownGoal(i);
        if (goal && QuestItems[std::size_t(i)]->HasMissedCompletion(*goal))
            TellCompletion(i, *goal, k_untilButtonsStand);
    }
}
void HUD_StarQuests::GoOnFrom(int goalIndex) {
    if (Game::CurrentLevel()->Data->GoalsCompleteInAllChains() <= k_starsThatGoOn)
        GoalManager::TryActivateNextQuest(goalIndex);
    ShowGoals();
}

void HUD_StarQuests::OnClick_InfoPanelToggle(int goalIndex) {
    VGAnalyticsHelper::SendUIEvent_Revised("Quest");
    if (Universal_Goals_InfoPanel) Universal_Goals_InfoPanel->ToggleGoalInfoPanel(goalIndex);
    MarkFirstNewGoal();
}

// --- The camp's total ---

void HUD_StarQuestTotal::Subscribe() {
    HUD_ContainerItem::Subscribe();
    SystemEventManager::Instance().Subscribe(SystemEventType::StarQuestComplete,
                                             {this, &HUD_StarQuestTotal::OnStarQuestComplete});
}
void HUD_StarQuestTotal::Unsubscribe() {
    HUD_ContainerItem::Unsubscribe();
    SystemEventManager::Instance().Unsubscribe(SystemEventType::StarQuestComplete,
                                               {this, &HUD_StarQuestTotal::OnStarQuestComplete});
}

void HUD_StarQuestTotal::OnEnabled() {
    HUD_ContainerItem::OnEnabled();
    TryUpdateHomeStarTally(false);
}

// After the goal itself has shown that it is done.
void HUD_StarQuestTotal::OnStarQuestComplete(const SystemEvent& event) {
    if (const auto* done = event.DataAs<StarQuestComplete>())
        Tween::Delay(Owner(), done->feedbackDelay + 1.5f, [this] { TryUpdateHomeStarTally(true); });
}

void HUD_StarQuestTotal::TryUpdateHomeStarTally(bool playFeedback) {
    const int stars = PlaceRules::Here().showsStarTotal ? LevelDataManager::TotalStarsEarned() : 0;
    UIUtils::SafeSetActive(StarTally_Obj, stars > 0);
    UIUtils::SafeSetText(StarTally_Label, std::to_string(stars));
    if (!playFeedback || stars == 0 || !StarTally_Obj) return;
    if (StarTally_RaysTransitioner) StarTally_RaysTransitioner->Show();
    Tween::PunchScale(StarTally_Obj, {0.25f, 0.25f}, 0.6f);
    AudioManager::PlayAtGui(SoundClipId::SFX_HomeStarCountIncreased, StarTally_Obj);
}

void HUD_StarQuestTotal::OnClick_StarQuestTotal() {
    VGAnalyticsHelper::SendUIEvent_Revised("StarTally");
    ExplainStarTotal();
}
void ExplainStarTotal() {
    const std::string body =
        Localization::Translate("Script/Dialog_LevelStarsEarned_Body", LevelDataManager::TotalStarsEarned(),
                                LevelDataManager::TotalStarsPossible());
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Dialog_LevelStarsEarned_Title", body, "Script/Button_Okay", true,
                           MatchObjectDefinition::Find("Tutorial_GoalStar"), true),
                       PopupAdditionMode::STACK);
}

} // namespace game
