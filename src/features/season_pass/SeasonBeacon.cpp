#include "features/season_pass/SeasonBeacon.h"

#include "analytics/VGAnalyticsHelper.h"
#include "assets/PrefabDB.h"
#include "board/GameActionHandler.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/DragonPowerGoal.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Label.h"
#include "features/beacons/BeaconData.h"
#include "features/beacons/BeaconEvents.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/ItemCounter.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(SeasonBeacon)
REGISTER_COMPONENT(SeasonBeaconToolTip)

using Manager = SeasonBeaconManager;
using Step = SeasonBeaconTutorialSteps;
using enum FeatureBeaconType;

static const DragonPowerGoal s_seasonGoal("Dialogs/Beacon_Seasons_Title",
                                          [] { return BeaconData::PowerFor(Season); });

// Strong camps meet it half grown.
void SeasonBeacon::SetUpOnCreate() {
    constexpr int k_strongCamp = 3000;
    if (Manager::TutorialStep() != Step::NOT_STARTED || !Manager::IsPlayerInTest() ||
        DrawnObject::GetCampDragonPower() < k_strongCamp)
        return;
    int& level = BeaconMissionManager::GetProgress(Season).Level;
    level = std::max(level, Manager::StartingLevelForMigratingUsers);
}

bool SeasonBeacon::IsFeatureUnlocked() const {
    return Manager::TutorialStep() != Step::NOT_STARTED || FeatureBeacon::IsFeatureUnlocked();
}
bool SeasonBeacon::IsFeatureLive() const {
    return RoyalPassManager::IsSeasonVisible();
}

void SeasonBeacon::OnPlaced() {
    const bool isNew = Manager::TutorialStep() == Step::NOT_STARTED;
    if (IsUnlocked() && Manager::IsPlayerInTest()) {
        if (isNew) BeaconEvents::SendFunnelEvent(Type(), "unlocked"); // without a celebration
        const int level = Manager::BeaconLevel();
        if (level != 0 && level != Manager::StartingLevelForMigratingUsers)
            Manager::SetTutorialStep(Step::IDLE); // the player has made it grow already
    }
    ShowTapArrow();
    if (Manager::IsPlayerInTest()) StartRoutine(Teach());
}

// --- Two things to learn: that it has missions, and that it can grow ---

void SeasonBeacon::FocusToBeacon() const {
    constexpr float k_above = 0.1f; // the middle, so that neither the tip nor the counters cover it
    if (CameraManager* camera = CameraManager::Instance())
        camera->SwoopTo(Object().Position2D() - engine::Vec2{0, camera->Zoom() * k_above});
}
void SeasonBeacon::ShowTapArrow() const {
    const Step step = Manager::TutorialStep();
    UIUtils::SafeSetActive(_tapArrow.Get(), step == Step::FIRST_TAP || step == Step::SECOND_TAP);
}

static bool IsPlayerFree() {
    return !VGCinematicController::IsInCinematic() && !TomeTipManager::AnyTutorialShowing() &&
           !PopupManager::CurrentDialog();
}
// A completed mission counts as soon as its reward is claimed.
static bool CanGrow() {
    return Manager::IsReadyToUpgrade(Manager::IsMissionRewardClaimable() ? 1 : 0);
}

engine::Routine SeasonBeacon::Teach() {
    const engine::Until isOpen{[this] { return IsUnlocked(); }}, isFree{IsPlayerFree};
    const engine::Until wasTapped{[] { return Manager::TutorialStep() >= Step::DIALOGUE_2; }},
        canGrow{[] { return CanGrow() && IsPlayerFree(); }};
    co_await isOpen;
    if (Manager::TutorialStep() < Step::FIRST_TAP) {
        Manager::SetTutorialStep(Step::DIALOGUE_1);
        co_await engine::Seconds{1};
        co_await isFree;
        FocusToBeacon();
        TomeTipManager::ShowGameTip(GameTipTypeID::SBT_Part1);
        co_await isFree;
        Manager::SetTutorialStep(Step::FIRST_TAP);
        ShowTapArrow();
    }
    co_await wasTapped;
    if (Manager::TutorialStep() != Step::DIALOGUE_2) co_return;
    co_await canGrow;
    FocusToBeacon();
    TomeTipManager::ShowGameTip(GameTipTypeID::SBT_Part3);
    co_await isFree;
    Manager::SetTutorialStep(Step::SECOND_TAP);
    ShowTapArrow();
}

// While it grows, a card shows what that has brought.
void SeasonBeacon::OnLevelUpBegins() {
    const FeatureBeaconLevelExperiment* level = m_data->LevelAt(Manager::BeaconLevel() - 1);
    const MatchObjectDefinition* reward = level ? MatchObjectDefinition::Find(level->RewardPrefab) : nullptr;
    if (!reward) return;
    m_upgradeBonus = engine::Template::Create("UI_SeasonBeacon_UpgradeBonus",
                                              UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    if (!m_upgradeBonus) return;
    if (auto* icon = m_upgradeBonus->GetInChildren<Component_UGUI_DrawnObjectIcon>())
        icon->CreateLayeredObject(reward->PrefabName, true);
    UIUtils::SafeSetText(m_upgradeBonus->GetInChildren<engine::Label>(), reward->Name());
}

void SeasonBeacon::OnTap() {
    if (Manager::TutorialStep() == Step::FIRST_TAP) Manager::SetTutorialStep(Step::DIALOGUE_2);
    if (Manager::TutorialStep() == Step::SECOND_TAP) Manager::SetTutorialStep(Step::IDLE);
    ShowTapArrow();
    BeaconEvents::SendFunnelEvent(Type(), IsUnlocked() ? "click" : "locked");
    if (!IsUnlocked())
        PopupManager::Show(std::make_shared<UnlockDPFeatureDefinition>("Canvas-RoyalPass_Beacon_Unlock",
                                                                       FeatureDPThreshold()),
                           PopupAdditionMode::STACK);
    else if (Manager::IsPlayerInTest()) {
        VGAnalyticsHelper::SendUIEvent("Camp", "mission_confirm_" + engine::EnumName(Type()));
        Modal_BeaconUpgrade::Show(Season);
    } else if (IsFeatureLive())
        SeasonUIHelper::ShowSeason();
    else
        PopupFactory::ShowMessage("Dialogs/Beacon_Seasons_Title", "Dialogs/Beacon_No_Seasons_Live");
}

// --- What its mission is doing ---

static void ShowThatItCounts(FeatureBeaconType type, DrawnObject& object, int count) {
    if (type == Season)
        FloatingText::Create("+" + std::to_string(count), "FloatingTextPro_SeasonRequest",
                             FloatingText::PlaceOver(object), {.rise = 1});
}
static const bool s_seasonMissionCounts = (BeaconMissionManager::TaskAdvanced() += ShowThatItCounts, true);

void SeasonBeaconToolTip::Tick() {
    if (engine::Time::Now() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::Now() + 1;
    ++m_updates;
    const FeatureBeacon* beacon = FeatureBeacon::Of(Season);
    const bool isShown = beacon && beacon->IsUnlocked() && Manager::IsPlayerInTest();
    const SaveData_BeaconMission* mission = isShown ? BeaconMissionManager::GetMission(Season) : nullptr;
    UIUtils::SafeSetState(Look, !mission                      ? "Nothing"
                                : Manager::IsReadyToUpgrade() ? "ReadyToUpgrade"
                                : mission->IsCompleted()      ? "Completed"
                                                              : "Task");
    if (mission && !mission->IsCompleted()) ShowTask(*mission);
}

static engine::SpritePtr IconOf(const SaveData_BeaconMissionTask& task) {
    using engine::SpriteLibrary::Get;
    if (task.Type == int(BeaconTaskType::Give)) return Get("icon_give");
    switch (GameActionTypeID(task.Action)) {
    case GameActionTypeID::Create:
        return Get("icon_plus");
    case GameActionTypeID::Match:
        return Get("icon_merge");
    case GameActionTypeID::Activate:
        return Get("icon_tap");
    case GameActionTypeID::HarvestFrom:
        return Get("icon_harvest");
    default:
        return nullptr;
    }
}

// Of several open tasks each for a while.
void SeasonBeaconToolTip::ShowTask(const SaveData_BeaconMission& mission) {
    std::vector<const SaveData_BeaconMissionTask*> open;
    for (const SaveData_BeaconMissionTask& task : mission.Tasks)
        if (!task.IsComplete()) open.push_back(&task);
    if (open.empty()) return;
    constexpr int k_seconds = 5;
    const SaveData_BeaconMissionTask& task = *open[std::size_t(m_updates / k_seconds) % open.size()];
    UIUtils::SafeSetActive(Attention.Get(), ItemCounter::CanBeDoneNow(task));
    if (Action) Action->sprite = IconOf(task);
    if (std::exchange(m_shown, task.Render) == task.Render) return;
    PrefabDB::GetSpriteFromPrefabAsync(task.Render,
                                       [item = Item, tip = engine::Ref<SeasonBeaconToolTip>(this),
                                        wanted = task.Render](const engine::SpritePtr& sprite) {
                                           if (item && tip && tip->m_shown == wanted) item->sprite = sprite;
                                       });
}

} // namespace game
