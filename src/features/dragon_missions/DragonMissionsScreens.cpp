// What all screens of the missions share, and the list of a world's missions.
#include "features/dragon_missions/DragonMissionsScreens.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/widgets/ScrollView.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"
#include "framework/events/SystemEventManager.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DragonMissionsScreen)
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions)
REGISTER_COMPONENT(Component_UGUI_DragonMissionPrize)
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissionsInfo)

using Manager = DragonMissionsManager;
using FTUE = Manager::FTUE;

// --- Opening them ---

template <class Screen, class... Arguments>
static void ShowMissionScreen(const char* prefabName, const Arguments&... arguments) {
    // The new screen hangs under the UI root of the missions, where GetActiveDMScreen looks for it
    // and which the map empties when it goes. Show is called only if the object was made and
    // carries the component, so its code can rely on both.
    engine::Object* screen = engine::Template::Create(
        prefabName, UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions));
    if (auto* view = screen ? screen->Get<Screen>() : nullptr) view->Show(arguments...);
}

void PopupFactory::ShowDragonMissions(const std::string& worldId) {
    ShowMissionScreen<Component_UGUI_ModalDragonMissions>("DragonMissions/ModalDragonMissions", worldId);
}
void PopupFactory::ShowDragonMissionsPrep(const std::string& missionId) {
    ShowMissionScreen<Component_UGUI_ModalDragonMissions_MissionPrep>("DragonMissions/ModalDragonMissionPrep",
                                                                      missionId);
}
void PopupFactory::ShowDragonMissionsComplete(const SaveData_DragonMissionInstance& mission,
                                              Action whenClosed) {
    ShowMissionScreen<Component_UGUI_ModalDragonMissions_MissionComplete>(
        "DragonMissions/ModalDragonMissionComplete", mission, whenClosed);
}

// Nothing keeps track of the open screen; the name is found by looking for the components under
// the root. Whatever is neither preparation nor loot counts as "dm_hub": the list of a world, the
// bare map, and also a root that isn't there.
std::string Manager::GetActiveDMScreen() {
    const engine::Object* screens = UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions);
    if (screens && screens->GetInChildren<Component_UGUI_ModalDragonMissions_MissionPrep>())
        return "dm_mission";
    return screens && screens->GetInChildren<Component_UGUI_ModalDragonMissions_MissionComplete>() ? "dm_loot"
                                                                                                   : "dm_hub";
}

// Works from any caller, as it looks up everything anew and does nothing for an id that doesn't
// run, has no entry in the tables or still has time left.
void ClaimMission(const std::string& missionId) {
    Manager::Instance* mission = Manager::GetActiveMission(missionId);
    const DragonMission* kind = DragonMissionTables::Get().missions.Find(missionId);
    if (!mission || !kind || Manager::GetSecondsRemaining(*mission) > 0) return;
    mission->StartTimeSeconds = 0; // over for good, whatever happens to the clock
    Manager::MarkFTUEStateComplete(FTUE::OpenRewardsScreen);
    // The world's id is copied into the callback, which runs long after this function has
    // returned, when its references may be gone.
    PopupFactory::ShowDragonMissionsComplete(*mission, Action([worldId = kind->WorldId] {
        // Asked when the boxes are closed, not when they are opened: if the player has left the
        // map by then, no list may open over another place. During the first steps the list stays
        // away too, so that the map can explain what comes next.
        const bool isStillThere = DragonMissionsWorldMapManager::IsOpen;
        if (!Manager::IsFTUEActive() && isStillThere) PopupFactory::ShowDragonMissions(worldId);
    }));
}

// Hides the current dialog only if its definition is that of a tip. Other popups stay, and so the
// tap handlers can call this without asking what is open.
void CloseMissionTip() {
    if (std::dynamic_pointer_cast<TomeTipDefinition>(PopupManager::CurrentDefinition()))
        PopupManager::CurrentDialog()->Hide();
}

void ShowMissionsInfo() {
    VGAnalyticsHelper::SendUIEvent_Revised("info", Manager::GetActiveDMScreen());
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound, SoundBundleMode::Random);
    PopupManager::Show("DragonMissions/ModalDragonMissionsInfo", PopupAdditionMode::STACK);
}

void DragonMissionsScreen::Open(const std::string& worldId) {
    if (EnvironmentBackground) EnvironmentBackground->Render(worldId);
    // GetOrAdd keeps it to one component per screen, and a second call merely replaces the
    // callback. BT_Back is virtual, so the back key also takes the way of a screen that overrides
    // it.
    Owner()->GetOrAdd<CloseWithBackButton>()->HideCallback = Action([this] { BT_Back(); });
}
void DragonMissionsScreen::Close() {
    engine::Destroy(Owner());
}
// Raised on destruction and not in Close, so it also comes when something else removes the screen.
// The map unsubscribes before it destroys the screens under it and doesn't hear of those.
void DragonMissionsScreen::OnDestroyed() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonMissionHubIslandRefresh);
}

// --- The missions of a world ---

void Component_UGUI_ModalDragonMissions::Show(const std::string& worldId) {
    m_worldId = worldId;
    const DragonMissionWorld* world = DragonMissionTables::Get().worlds.Find(worldId);
    // An unknown world ends here, before the background and the back key are set up; Render relies
    // on this check.
    if (!world) return Close();
    Open(worldId);
    UIUtils::SafeSetText(WorldLabel, Localization::Translate(world->NameLocKey));
    UIUtils::SafeSetActive(MaxActiveMissionsPopupContainer.Get(), false);
    Render();
    if (Manager::IsFTUEStepActive(FTUE::SelectMission)) {
        TomeTipManager::ShowDragonMissionsTomeTip(GameTipTypeID::Tip_DragonMissions_WorldMap_SelectMission);
        Manager::MarkFTUEStateComplete(FTUE::SelectMission);
    }
    // Has to follow Render, as it goes through the cards and reads the mission from each.
    CelebrateMastery();
}

// What is mastered comes last.
static std::vector<std::string> InOrder(const DragonMissionWorld& world) {
    // Ids without an entry in the tables are dropped here, so the cards can use Get without
    // looking again.
    std::vector<std::string> missions;
    for (const std::string& id : world.Missions)
        if (DragonMissionTables::Get().missions.Contains(id)) missions.push_back(id);
    // Both groups keep the order of the table. A mission that was just mastered stays in front
    // until its animation has played. With A, B, C, where A is mastered and celebrated and B newly
    // mastered, the list is B, C, A; the next time it is C, A, B.
    std::ranges::stable_partition(missions, [](const std::string& id) {
        return !Manager::HasMasteredMission(DragonMissionTables::Get().missions.Get(id)) ||
               !Manager::GetOrCreateMissionProgression(id).HasPlayedMasteryAchievedAnimation;
    });
    return missions;
}

void Component_UGUI_ModalDragonMissions::Render() {
    const DragonMissionWorld& world = DragonMissionTables::Get().worlds.Get(m_worldId);
    UIUtils::SafeSetText(BadgeFraction, std::to_string(Manager::GetEarnedMasteryBadgesForWorld(world)) + "/" +
                                            std::to_string(Manager::GetMaximumBadgesForWorld(world)));
    if (!Missions) return;
    const std::vector<std::string> missions = InOrder(world);
    Missions->SetCount(int(missions.size()));
    for (int i = 0; i < Missions->Count(); ++i)
        Missions->RowAs<ModalDragonMissions_MissionCard>(i)->Show(
            missions[std::size_t(i)], [this](const std::string& id) { OnMissionSelected(id); },
            Manager::AskToSkipMissionTimer, [this](const std::string& id) { Claim(id); });
}

// Plays for one mission at most and then returns. If two were mastered since the last visit, the
// second keeps its flag unset and has its turn when the list is opened again.
void Component_UGUI_ModalDragonMissions::CelebrateMastery() {
    for (int i = 0; Missions && i < Missions->Count(); ++i) {
        auto* card = Missions->RowAs<ModalDragonMissions_MissionCard>(i);
        auto& progression = Manager::GetOrCreateMissionProgression(card->MissionId());
        // The order of the two conditions matters: exchange sets the flag as it reads it, and must
        // be reached only for missions that are mastered. Otherwise they would count as celebrated
        // before their time.
        if (!Manager::HasMasteredMission(DragonMissionTables::Get().missions.Get(card->MissionId())) ||
            std::exchange(progression.HasPlayedMasteryAchievedAnimation, true))
            continue;
        // Saved before the animation starts, so that quitting in the middle of it doesn't bring it
        // back.
        VGSaveLoad::SavePlayerData();
        if (MissionsScrollView) {
            engine::Layout::Update(*Owner()); // until then all cards stand at the start
            MissionsScrollView->CenterOn(*card->Get<engine::RectTransform>());
        }
        AudioManager::Play(SoundClipId::SFX_MasterDragonMission);
        return card->PlayMasteryAchievedAnimation();
    }
}

// Energy is asked for before free places, so who lacks both gets the offer of energy. Exactly the
// cost is enough. Nothing is paid here; the choice of dragons comes first.
void Component_UGUI_ModalDragonMissions::OnMissionSelected(const std::string& missionId) {
    CloseMissionTip();
    const int energy = DragonMissionTables::Get().missions.Get(missionId).EnergyCost;
    if (Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy) < energy)
        return Manager::OfferEnergy();
    if (Manager::AtMaxActiveMissions()) return TellThatAllAreAway();
    Close();
    PopupFactory::ShowDragonMissionsPrep(missionId);
}

// The missions that run slide in beside it.
void Component_UGUI_ModalDragonMissions::TellThatAllAreAway() {
    constexpr float k_seconds = 4, k_slide = 0.35f, k_outside = -400;
    engine::Object* notice = MaxActiveMissionsPopupContainer.Get();
    if (!notice || !ActiveMissions) return;
    const auto& running = Manager::Saved.ActiveMissions;
    ActiveMissions->SetCount(int(running.size()));
    for (int i = 0; i < ActiveMissions->Count(); ++i)
        ActiveMissions->RowAs<ModalDragonMissions_ActiveMissionCard>(i)->Show(
            running[std::size_t(i)].MissionId, [this](const std::string& id) { Claim(id); });
    notice->SetActive(true);
    // Stops the slide and the pending end of an earlier notice. Without it, a second tap after
    // three seconds would show a notice that vanishes one second later.
    engine::Tween::StopNamed(notice, "Notice");
    engine::Tween::Value(notice, k_outside, 0, k_slide,
                         [rect = engine::RectTransform::Of(notice)](float x) {
                             // Only x moves, from -400 to 0; y is read at each step and stays as
                             // the layout has it.
                             rect->SetAnchoredPosition({x, rect->AnchoredPosition().y});
                         })
        .Named("Notice")
        .With(engine::Ease::OutBack);
    // Counts from the start of the slide, so of the 4 seconds about 3.65 are left once it has
    // arrived.
    engine::Tween::Delay(notice, k_seconds, [notice] { notice->SetActive(false); }).Named("Notice");
}

void Component_UGUI_ModalDragonMissions::Claim(const std::string& missionId) {
    const Manager::Instance* mission = Manager::GetActiveMission(missionId);
    // ClaimMission checks the same, but the list would be closed by then. Asked here, a tap on a
    // mission that isn't ready leaves everything as it is.
    if (!mission || Manager::GetSecondsRemaining(*mission) > 0) return;
    Close();
    ClaimMission(missionId);
}

// --- A prize for mastery ---

void Component_UGUI_DragonMissionPrize::Fill(const DragonMissionPrizeDefinition& definition) {
    const MatchObjectDefinition* prize = MatchObjectDefinition::Find(definition.Prize);
    UIUtils::SafeSetText(Title, Localization::Translate(definition.HeaderTerm));
    // For an unknown prize the dialog still has its title, but no name, picture or sound.
    if (!prize) return;
    // Three of a kind read "3 × " and the name; a single one has the name alone.
    UIUtils::SafeSetText(Name, (definition.Count > 1 ? std::to_string(definition.Count) + " × " : "") +
                                   prize->Name());
    if (Icon) Icon->CreateLayeredObject(definition.Prize, true);
    AudioManager::Play(SoundClipId::SFX_MediumCelebration_7);
}

} // namespace game
