/*
 * Fills the cards on which missions are shown: the prize, a mission to choose, a mission that
 * runs, and the scenery of a world. Show puts in what stays fixed for a mission, while the Ticks
 * read the time and the badges again from the manager, so the cards follow a timer or a skip
 * without being told. The cards keep only the mission's id and look the mission up each time,
 * because it may have ended in between. Starting and claiming are left to callbacks from the
 * screen around them.
 */
#include "features/dragon_missions/MissionCards.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/loot/LootTable.h"
#include "data/time/Timer.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/dragon_missions/DragonAttributeViewSet.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/MissionMeters.h"
#include "presentation/TomeTipManager.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(DragonMissionPrizeView)
REGISTER_COMPONENT(ModalDragonMissions_MissionCard)
REGISTER_COMPONENT(DragonMissions_MasteryBadgesWidget)
REGISTER_COMPONENT(ModalDragonMissions_ActiveMissionCard)
REGISTER_COMPONENT(DragonMissionsEnvironmentBackground)

using Manager = DragonMissionsManager;
using engine::ReplaceAll;
using engine::Tween;
using engine::Vec2;
using FTUE = Manager::FTUE;

static std::string TimeText(std::int64_t seconds, int sections = 2) {
    return Timer::GetDisplayString(float(seconds), false, sections, true);
}

// --- The prize ---

// "Water dragon egg" or "Flower surprise", for what comes again and again.
static std::string TextOfRepeatedPrize(const MatchObjectDefinition& kind) {
    std::string chain = kind.ChainName();
    // The chain's name is taken for a plural and loses its last letter: "Flowers" becomes
    // "Flower". Only a small s at the very end counts.
    if (chain.ends_with("s")) chain.pop_back();
    if (!kind.IsEgg)
        return ReplaceAll(Localization::Translate("Dialogs/DragonMissions_Mission_ReplayReward_Item"),
                          "{Chain Name}", chain);
    // The breed is found by the key of the chain's name, and only its first attribute is named.
    // Without one the placeholder is replaced by nothing, so it never shows in the text.
    const auto breed = GameData::ChainIdToBreed.find(kind.m_locKey_Chain);
    const bool hasElement = breed != GameData::ChainIdToBreed.end() && !breed->second.attributes.empty();
    const std::string element =
        hasElement
            ? Localization::Translate("Misc/Attribute_" + engine::EnumName(breed->second.attributes.front()))
            : "";
    return ReplaceAll(Localization::Translate("Dialogs/DragonMissions_Mission_ReplayReward_Egg"), "{Breed}",
                      element);
}

void DragonMissionPrizeView::Show(const DragonMission& mission) {
    // Once the final mastery reward has been granted, the view changes from the grand prize to
    // what each further round brings.
    const bool isRepeated =
        Manager::GetOrCreateMissionProgression(mission.MissionId).DidGrantFinalMasteryReward;
    const std::string name = isRepeated ? Manager::GetGrindableRewardToShow(mission) : mission.GrandPrize;
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(name);
    // A prize without a definition hides the whole view, so no text or icon of an earlier mission
    // stays visible.
    UIUtils::SafeSetActive(this, kind != nullptr);
    if (!kind) return;
    const std::string& other = mission.GrindableRewardImageOverride;
    // The override replaces the picture only. Text and attributes still come from the kind found
    // above.
    if (Icon) Icon->CreateLayeredObject(isRepeated && !other.empty() ? other : name, true);
    const int count = isRepeated ? mission.GrindableRewardQuantity : mission.GrandPrizeQuantity;
    UIUtils::SafeSetText(Count, count > 1 ? "x" + std::to_string(count) : "");
    // Of several things that may come nobody knows which.
    const bool isSure = !isRepeated || MatchObjectDefinition::Find(mission.GrindableReward);
    // There are three wordings: the general one in bold for an uncertain prize, the bare name for
    // a certain repeated one, and the sentence with the name on a line of its own for the grand
    // prize.
    UIUtils::SafeSetText(
        Text, !isSure      ? "<b>" + TextOfRepeatedPrize(*kind) + "</b>"
              : isRepeated ? "<b>" + kind->Name() + "</b>"
                           : ReplaceAll(Localization::Translate("Dialogs/DragonMissions_Mission_GrandPrize"),
                                        "{Item Name}", "<br><b>" + kind->Name() + "</b>"));
    if (Attributes) Attributes->TryRenderMatchObjectDragonAttributes(kind);
}

// --- A mission ---

static engine::Color ColorOf(const std::string& difficulty) {
    // "Supercharged" isn't looked up from a level; ShowTime passes it in place of the level's
    // difficulty. A name that isn't listed here gets the last colour.
    if (difficulty == "Supercharged") return {0.62f, 0.4f, 0.92f};
    if (difficulty == "Hard") return {0.97f, 0.74f, 0.2f};
    return difficulty == "Medium" ? engine::Color{0.72f, 0.77f, 0.85f} : engine::Color{0.72f, 0.45f, 0.24f};
}

void ModalDragonMissions_MissionCard::Show(const std::string& missionId, Call open, Call skip, Call claim) {
    m_missionId = missionId;
    m_open = std::move(open);
    m_skip = std::move(skip);
    m_claim = std::move(claim);
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(missionId);
    // The callbacks and the id are already taken over at this point, but for an unknown mission
    // the labels stay as they were.
    if (!mission) return;
    UIUtils::SafeSetText(MissionName, Localization::Translate(mission->NameLocKey));
    UIUtils::SafeSetText(MissionDescription, Localization::Translate(mission->DescriptionLocKey));
    UIUtils::SafeSetText(EnergyCostLabel, std::to_string(mission->EnergyCost));
    if (Prize) Prize->Show(*mission);
    if (MasteryProgressMeter) MasteryProgressMeter->Show(*mission);
    // The elements asked for belong to the current mastery level, so they can change from one
    // round to the next.
    if (RequiredAttributes) RequiredAttributes->Render(Manager::GetCurrentMasteryLevel(*mission).DragonSlots);
    // The seal waits until its animation has been played once. Otherwise it would already lie
    // there before PlayMasteryAchievedAnimation brings it down.
    UIUtils::SafeSetActive(
        MasterySeal.Get(),
        Manager::HasMasteredMission(*mission) &&
            Manager::GetOrCreateMissionProgression(missionId).HasPlayedMasteryAchievedAnimation);
    ShowTime(*mission);
    ShowStatus();
}

void ModalDragonMissions_MissionCard::ShowTime(const DragonMission& mission) {
    const Manager::MasteryLevel& level = Manager::GetCurrentMasteryLevel(mission);
    UIUtils::SafeSetColor(Border, ColorOf(m_isSupercharged ? "Supercharged" : level.Difficulty));
    // The supercharge goes into the duration itself, so this is the time the mission would really
    // take. The percentage beside it only explains the difference, and is blank without a
    // supercharge.
    UIUtils::SafeSetText(DurationLabel,
                         TimeText(Manager::GetModifiedDurationSeconds(mission, level, m_isSupercharged)));
    constexpr engine::Color k_violet{0.45f, 0.25f, 0.75f}, k_brown{0.35f, 0.2f, 0.1f};
    UIUtils::SafeSetColor(DurationLabel, m_isSupercharged ? k_violet : k_brown);
    const int saved = Manager::GetSuperchargeDurationDeductionPercentage(mission, level);
    UIUtils::SafeSetText(PercentageDeductionSC, m_isSupercharged ? "−" + std::to_string(saved) + "%" : "");
}

void ModalDragonMissions_MissionCard::SetSuperchargedState(bool isSupercharged) {
    // An unchanged state ends here, so callers may repeat the call freely. The new state is kept
    // even if no mission is found, and the next Show uses it.
    if (std::exchange(m_isSupercharged, isSupercharged) == isSupercharged) return;
    if (const DragonMission* mission = DragonMissionTables::Get().missions.Find(m_missionId))
        ShowTime(*mission);
}

void ModalDragonMissions_MissionCard::ShowStatus() {
    const Manager::Instance* running = Manager::GetActiveMission(m_missionId);
    const std::int64_t left = running ? Manager::GetSecondsRemaining(*running) : 0;
    UIUtils::SafeSetState(StatusStateSwitch, !running ? "Available" : left > 0 ? "InProgress" : "Ready");
    // This also covers the case that no mission runs, for which the time left was set to 0. So
    // running can be used below without another check.
    if (left <= 0) return;
    constexpr int k_secondsCount = 20 * 60;
    // Long waits are shown with one section and short ones with up to three: 3600 seconds ask for
    // one, 1199 for three.
    UIUtils::SafeSetText(InProgressDurationLabel, TimeText(left, left >= k_secondsCount ? 1 : 3));
    UIUtils::SafeSetText(InProgressSkipCostLabel,
                         std::to_string(Manager::GetGemCostForMissionTimerSkip(*running)));
}
void ModalDragonMissions_MissionCard::Tick() {
    // A card without the switch doesn't follow the timer; its status is set by Show alone.
    if (StatusStateSwitch) ShowStatus();
}

void ModalDragonMissions_MissionCard::PlayMasteryAchievedAnimation() {
    if (!MasterySeal) return;
    MasterySeal->SetActive(true);
    // The seal starts at three times its size and speeds up on the way down, so that sound, shake
    // and particles meet the moment it lands. That the animation was played isn't noted here; as
    // long as it isn't, the next Show hides the seal again.
    MasterySeal->SetLocalScale(3);
    Tween::ScaleTo(MasterySeal.Get(), Vec2{1, 1}, 0.35f).With(engine::Ease::InCubic).OnComplete([this] {
        AudioManager::Play(SoundClipId::SFX_StarImpact);
        Tween::PunchScale(Owner(), Vec2{0.05f, 0.05f}, 0.4f);
        engine::Template::Create("ParticleRoot_StarSlam", MasterySeal.Get());
    });
}

void ModalDragonMissions_MissionCard::BT_OnSelectMission() {
    // A mission that already runs can't be prepared a second time. A card without a callback
    // reacts to nothing and reports nothing either.
    if (!m_open || Manager::GetActiveMission(m_missionId)) return;
    VGAnalyticsHelper::SendUIEvent_Revised("mission_select", Manager::GetActiveDMScreen());
    DragonMissionEvents::SendMissionFunnel("choose", m_missionId);
    m_open(m_missionId);
}
void ModalDragonMissions_MissionCard::BT_OnSkipMissionTapped() {
    if (!m_skip) return;
    VGAnalyticsHelper::SendUIEvent_Revised("skip_mission", Manager::GetActiveDMScreen());
    m_skip(m_missionId);
}
void ModalDragonMissions_MissionCard::BT_OnClaimMissionTapped() {
    if (!m_claim) return;
    VGAnalyticsHelper::SendUIEvent_Revised("claim", Manager::GetActiveDMScreen());
    m_claim(m_missionId);
}

void DragonMissions_MasteryBadgesWidget::Tick() {
    // The number is read each frame, so it follows badges won or spent without a message.
    UIUtils::SafeSetText(OwnedAmountLabel, std::to_string(Manager::Saved.NumBadges));
}

// --- A mission that runs ---

std::string FirstDragonOf(const Manager::Instance& mission) {
    // The player's own dragons come first, in the order they were assigned, and an id without
    // stored data is passed over. Only then does the first hired one count, and with nobody at all
    // the result is empty, which callers have to expect.
    for (const std::string& guid : mission.AssignedDragons)
        if (const SaveData_DrawnObject* dragon = mission.GetDragonSaveDataByGUID(guid))
            return dragon->m_prefabName;
    return mission.HiredDragons.empty() ? "" : mission.HiredDragons.front();
}

void ModalDragonMissions_ActiveMissionCard::Show(const std::string& missionId, Call claim) {
    m_missionId = missionId;
    m_claim = std::move(claim);
    const DragonMission* kind = DragonMissionTables::Get().missions.Find(missionId);
    const Manager::Instance* mission = Manager::GetActiveMission(missionId);
    if (kind) UIUtils::SafeSetText(MissionName, Localization::Translate(kind->NameLocKey));
    if (const std::string dragon = mission ? FirstDragonOf(*mission) : ""; Dragon && !dragon.empty())
        Dragon->CreateLayeredObject(dragon, {.removeParticleSystems = true, .killTweens = true});
    // The timer is filled in at once, or the card would show old values until the next Tick that
    // is due.
    Update();
}

void ModalDragonMissions_ActiveMissionCard::Update() {
    // Each update, whoever asked for it, puts the next one off by a quarter of a second, so Tick
    // refreshes the card about four times a second and not each frame.
    m_nextUpdate = engine::Time::Now() + 0.25;
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    const std::int64_t left = mission ? Manager::GetSecondsRemaining(*mission) : 0;
    UIUtils::SafeSetState(StateSwitch, !mission ? "Empty" : left > 0 ? "Active" : "Ready");
    const bool isExplained = Manager::IsFTUEStepActive(FTUE::SkipMissionTimer) ||
                             Manager::IsFTUEStepActive(FTUE::OpenRewardsScreen);
    // The arrow points at the card during two steps of the tutorial, but not while a tip is open,
    // since both buttons ignore taps then.
    UIUtils::SafeSetActive(TapArrow.Get(), mission && isExplained && !TomeTipManager::AnyTutorialShowing());
    if (!mission) return;
    // When the time is up there is nothing left to skip, so the step is marked as done even if the
    // mission ended by itself. This repeats with each update while the mission waits to be
    // claimed.
    if (left <= 0) return Manager::MarkFTUEStateComplete(FTUE::SkipMissionTimer);
    UIUtils::SafeSetText(TimerLabel, TimeText(left, 2));
    const int gems = Manager::GetGemCostForMissionTimerSkip(*mission);
    // A price of 0 is written as free, and the gem beside it disappears.
    UIUtils::SafeSetText(SkipButtonCostLabel,
                         gems > 0 ? std::to_string(gems) : Localization::Translate("Script/FreeExclamation"));
    UIUtils::SafeSetActive(SkipGem.Get(), gems > 0);
}
void ModalDragonMissions_ActiveMissionCard::Tick() {
    if (engine::Time::Now() >= m_nextUpdate) Update();
}

void ModalDragonMissions_ActiveMissionCard::BT_OnClaimMissionTapped() {
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    // The time is asked again here, because what the card shows can be a quarter of a second old.
    if (!mission || Manager::GetSecondsRemaining(*mission) > 0 || TomeTipManager::AnyTutorialShowing())
        return;
    VGAnalyticsHelper::SendUIEvent_Revised("claim", Manager::GetActiveDMScreen());
    if (m_claim) m_claim(m_missionId);
}
void ModalDragonMissions_ActiveMissionCard::BT_OnTapPayToSkip() {
    if (TomeTipManager::AnyTutorialShowing()) return;
    VGAnalyticsHelper::SendUIEvent_Revised("skip_mission", Manager::GetActiveDMScreen());
    Manager::AskToSkipMissionTimer(m_missionId);
    // If the question was settled at once, the card shows it now and doesn't wait for the next
    // Tick that is due.
    Update();
}

// --- Its world ---

static void Fill(engine::Object* parent, const std::vector<std::string>& names) {
    if (!parent) return;
    // The old pieces go first, so rendering again doesn't pile up scenery.
    parent->DestroyChildren();
    for (const std::string& name : names) engine::Template::Create(name, parent);
}

void DragonMissionsEnvironmentBackground::Render(const std::string& worldId) {
    const DragonMissionWorld* world = DragonMissionTables::Get().worlds.Find(worldId);
    const auto* environment =
        world ? DragonMissionTables::Get().environments.Find(world->EnvironmentId) : nullptr;
    // An unknown world or environment leaves the scenery that is there.
    if (!environment) return;
    // An environment without a background image keeps the present one, while an empty list below
    // clears its side.
    if (!environment->BackgroundImage.empty()) Fill(BackgroundParent.Get(), {environment->BackgroundImage});
    Fill(TopParent.Get(), environment->TopElements);
    Fill(LeftParent.Get(), environment->LeftElements);
    Fill(RightParent.Get(), environment->RightElements);
    Fill(BottomParent.Get(), environment->BottomElements);
}

} // namespace game
