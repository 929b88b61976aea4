#include "features/beacons/Modal_BeaconUpgrade.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Pending.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/beacons/BeaconDialogs.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/beacons/BeaconTutorialManager.h"
#include "features/events/EventPopups.h"
#include "features/events/VGEventManager.h"
#include "presentation/AudioManager.h"
#include "presentation/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_BeaconUpgrade)
REGISTER_COMPONENT(Modal_BeaconUpgradeTask)

using Manager = BeaconMissionManager;
using Step = BeaconTutorialManager::Step;

BeaconUpgradeDefinition::BeaconUpgradeDefinition(FeatureBeaconType type)
    : ModalDialogDefinition(k_basicCampExperiment->EventPortalUXRevampEnabled
                                ? "ModalDialog_EventPortalUpgrade"
                                : "ModalDialog_BeaconUpgrade"),
      Type(type) {}

void Modal_BeaconUpgrade::Show(FeatureBeaconType type) {
    if (!Manager::MissionsLoaded(type) || !BeaconData::Of(type)) return;
    VGAnalyticsHelper::SendUIEvent("Camp", "mission_" + engine::EnumName(type));
    PopupManager::Show(std::make_shared<BeaconUpgradeDefinition>(type), PopupAdditionMode::STACK);
}

void Modal_BeaconUpgrade::Fill(const BeaconUpgradeDefinition& definition) {
    if (!BeaconData::Of(definition.Type) || !Manager::GetMission(definition.Type)) return Refuse();
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "open");
    ShowMission();
    ShowLevel();
    BeaconTutorialManager::SetFinished(Step::Intro, definition.Type);
}

void Modal_BeaconUpgrade::ShowMission() {
    const SaveData_BeaconMission* mission = Manager::GetMission(Type());
    if (!mission) return Hide();
    if (k_basicCampExperiment->ProgressOptionsEnabled)
        PENDING("a beacon's mission can't be discarded for free, nor finished at a price that falls as it "
                "goes on");
    const int count = int(mission->Tasks.size());
    Tasks->SetCount(count);
    for (int i = 0; i < count; ++i)
        Tasks->RowAs<Modal_BeaconUpgradeTask>(i)->SetData(*this, i, mission->Tasks[std::size_t(i)],
                                                          i + 1 == count ? ""
                                                          : mission->All ? "Season/And"
                                                                         : "Season/Or");
    const Manager::Reward reward = Manager::RewardOf(Type());
    if (RewardIcon) RewardIcon->CreateLayeredObject(reward.kind, true);
    UIUtils::SafeSetText(RewardCount, reward.count > 1 ? "x" + std::to_string(reward.count) : "");
    UIUtils::SafeSetState(Ways, mission->IsCompleted() ? "Claim" : "Skip");
    UIUtils::SafeSetText(SkipLabel, std::to_string(mission->SkipPrice));
    const BeaconPtr beacon = BeaconData::Of(Type());
    const bool isConsolation = reward.kind != mission->RewardPrefab;
    UIUtils::SafeSetText(Subtitle, Localization::Translate(isConsolation ? "Dialogs/MissionNPC_Star"
                                                           : beacon->IsLastLevel(Manager::LevelOf(Type()))
                                                               ? "Dialogs/MissionNPC_UpgradeMax"
                                                               : "Dialogs/Grinding_Beacon_Mission_Subtitle"));
}

static void ShowNeed(engine::Slider* bar, engine::Label* label, int has, int needs) {
    UIUtils::SafeSetSlider(bar, needs > 0 ? float(has) / float(needs) : 1);
    UIUtils::SafeSetText(label, has >= needs ? Localization::Translate("Dialogs/SB_SR_Fulfilled")
                                             : std::to_string(has) + " / " + std::to_string(needs));
}

void Modal_BeaconUpgrade::ShowLevel() {
    const BeaconPtr beacon = BeaconData::Of(Type());
    const SaveData_BeaconLevelProgress& progress = Manager::GetProgress(Type());
    UIUtils::SafeSetText(
        LevelLabel,
        engine::FormatText(Localization::Translate("Dialogs/Beacon_Upgrade_Preview"), progress.Level + 1));
    constexpr int k_pictures = 4;
    UIUtils::SafeSetSprite(BeaconPicture,
                           engine::SpriteLibrary::Get(
                               "beacon_event_" + std::to_string(std::min(progress.Level + 1, k_pictures))));
    const bool isHighest = beacon->IsLastLevel(progress.Level);
    UIUtils::SafeSetState(Growth, isHighest ? "Highest" : "Grows");
    if (isHighest) return;
    ShowNeed(MissionProgress, MissionProgressLabel, progress.MissionProgressInLevel,
             beacon->MissionsNeededIn(progress.Level));
    ShowNeed(DPProgress, DPProgressLabel, DrawnObject::GetCampDragonPower(),
             beacon->LevelAt(progress.Level)->DpThreshold);
    UIUtils::SafeSetInteractable(UpgradeButton, Manager::IsUpgradeReady(Type()));
}

void Modal_BeaconUpgrade::Give(int task) {
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "give");
    if (Manager::Give(Type(), std::size_t(task))) AudioManager::Play(SoundClipId::SFX_Zazo_ItemHitsShip);
    ShowMission();
}

void Modal_BeaconUpgrade::OnComplete() {
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "complete");
    if (!Manager::ClaimReward(Type())) return ShowMission();
    BeaconTutorialManager::SetFinished(Step::Reward, Type());
    Hide(); // the gift lands behind it
}

void Modal_BeaconUpgrade::OnSkip() {
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "skip");
    const SaveData_BeaconMission* mission = Manager::GetMission(Type());
    if (!mission || mission->IsCompleted()) return ShowMission();
    auto question = std::make_shared<BeaconMissionSkipConfirmDefinition>(*mission);
    question->ConfirmCallback = Action([type = Type(), price = mission->SkipPrice] {
        VGAnalyticsHelper::SendUIEvent("BeaconUI", "skip_confirmed");
        if (!Currencies::CanAfford(CurrencyID::Premium, price))
            return Currencies::ShowNotEnoughPremiumCurrency();
        Manager::SkipForGems(type);
    });
    PopupManager::Show(question, PopupAdditionMode::STACK);
}

void Modal_BeaconUpgrade::OnUpgrade() {
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "upgrade_confirm");
    if (Manager::Upgrade(Type())) {
        BeaconTutorialManager::SetFinished(Step::Upgrade, Type());
        VGEventManager::SaveCurrentEventRewards();
    }
    Hide();
}

void Modal_BeaconUpgrade::OnInfo() {
    PopupManager::Show("ModalDialog_BeaconRewardDescription", PopupAdditionMode::STACK);
}
void Modal_BeaconUpgrade::OnEventRewards() {
    Hide();
    EventPopups::ShowPortalOrMissions(Type());
}
void Modal_BeaconUpgrade::OnClose() {
    VGAnalyticsHelper::SendUIEvent("BeaconUI", "close");
    Hide();
}

// --- One task ---

static std::string VerbFor(const SaveData_BeaconMissionTask& task) {
    static constexpr std::pair<GameActionTypeID, const char*> k_verbs[] = {
        {GameActionTypeID::Match, "Merge"},
        {GameActionTypeID::Activate, "Tap"},
        {GameActionTypeID::HarvestFrom, "Harvest"},
        {GameActionTypeID::DestroyFromNoHP, "Destroy"}};
    const auto action = GameActionTypeID(task.Action);
    std::string verb = engine::EnumName(action);
    for (const auto& [each, name] : k_verbs)
        if (each == action) verb = name;
    if (BeaconTaskType(task.Type) == BeaconTaskType::Give) verb = "Give";
    return Localization::Translate("Dialogs/Request_Action_" + verb);
}
// For a category the family of the object in the picture.
static std::string NameOfTarget(const SaveData_BeaconMissionTask& task) {
    if (const auto* kind = MatchObjectDefinition::Find(task.Target)) return kind->Name();
    const auto* shown = MatchObjectDefinition::Find(task.Render);
    return !shown ? "" : shown->ChainName().empty() ? shown->NamePlural() : shown->ChainName();
}

void Modal_BeaconUpgradeTask::SetData(Modal_BeaconUpgrade& popup, int index,
                                      const SaveData_BeaconMissionTask& task, const std::string& joiner) {
    m_popup = &popup;
    m_index = index;
    UIUtils::SafeSetText(Words, VerbFor(task) + ": <b>" + NameOfTarget(task) + "</b>");
    if (TargetIcon) TargetIcon->CreateLayeredObject(task.Render, true);
    UIUtils::SafeSetSlider(ProgressSlider, task.Amount > 0 ? float(task.Progress) / float(task.Amount) : 1);
    UIUtils::SafeSetText(ProgressLabel, std::to_string(std::min(task.Progress, task.Amount)) + " / " +
                                            std::to_string(task.Amount));
    const int available = int(Manager::AvailableInCamp(task).size());
    const int takes = std::min(available, task.Amount - task.Progress);
    UIUtils::SafeSetState(End, task.IsComplete() ? "Done" : takes > 0 ? "Give" : "Nothing");
    if (GiveNumber) GiveNumber->SetCount(takes);
    UIUtils::SafeSetActive(Joiner, !joiner.empty());
    if (!joiner.empty()) UIUtils::SafeSetText(Joiner, Localization::Translate(joiner));
}
void Modal_BeaconUpgradeTask::GivePressed() {
    if (m_popup) m_popup->Give(m_index);
}

} // namespace game
