/*
 * Keeps the house's beacon in the camp up to date and answers taps on it. Once the beacon is
 * placed, a routine looks every second and, if it is unlocked, writes mood, state and time left to
 * its meter. The state is worked out afresh from the mayhem and the bunnies, so no copy of it can
 * go stale. A tap leads to the house, to the popup about unlocking it, or to an error if its data
 * isn't loaded.
 */
#include "features/dragon_house/DragonHouseBeacon.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "data/DragonPowerGoal.h"
#include "data/time/Timer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/beacons/BeaconEvents.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/Modal_DragonHouseEntry.h"
#include "presentation/BouncingArrow.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/Modal_UnlockDPFeature.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(DragonHouseBeacon)

using Status = DragonHouseBeacon::NotificationState;

// Without a config, or with one that names no prefab for the beacon, the list is empty.
static const BeaconSource s_houseBeacon([] {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    return config && !config->Beacon.Prefab.empty() ? std::vector{config->Beacon}
                                                    : std::vector<FeatureBeaconExperiment>();
});
static const DragonPowerGoal s_houseGoal("House/Title",
                                         [] { return BeaconData::PowerFor(FeatureBeaconType::DragonHouse); });

bool DragonHouseBeacon::IsFeatureLive() const {
    return BunnyMayhem::IsMayhemActive();
}
// Reads the saved flag that ShowStatus sets.
bool DragonHouseBeacon::WasOpenBefore() const {
    return DragonHouseManager::SaveData.BeaconUnlocked;
}

void DragonHouseBeacon::OnPlaced() {
    VGAnalyticsHelper::SendDragonHouseFunnelEvent("visible");
    StartRoutine(KeepStatus());
}

// Runs without an end of its own, and the wait hands control back between rounds. A beacon
// unlocked meanwhile shows its status within about a second.
engine::Routine DragonHouseBeacon::KeepStatus() {
    while (true) {
        if (IsUnlocked()) ShowStatus();
        co_await engine::Seconds{1};
    }
}

// The first case that fits wins: a mayhem hides that there is cleaning to do, and cleaning hides
// the wait for the next bunnies. Whether the house is loaded comes first, so the others aren't
// asked without its data.
static Status HouseStatus() {
    return !DragonHouseManager::IsLoaded()               ? Status::None // since it was placed
           : BunnyMayhem::IsMayhemActive()               ? Status::MayhemActive
           : DustBunnySpawnHandler::IsTimeToClean()      ? Status::TimeToClean
           : DustBunnySpawnHandler::IsTutorialComplete() ? Status::WaitingForBunnies
                                                         : Status::None;
}

void DragonHouseBeacon::ShowStatus() {
    // KeepStatus gets here only while the beacon is unlocked, so this records that it has been
    // open.
    DragonHouseManager::SaveData.BeaconUnlocked = true;
    constexpr float k_belowHouse = -2.9f;
    Component_ProgressMeter* meter = Object().GetProgressBar();
    if (!meter)
        meter = Object().AttachProgressBar("NGUI_InWorld_ProgressMeter_MoodPoints", true, k_belowHouse);
    // The meter is made on first need and found again later. If it can't be attached, the next
    // round tries again.
    if (!meter) return;
    const Status state = HouseStatus();
    meter->SetText(Localization::Number(DragonHouseManager::ActiveMoodPoints()));
    auto* pip = meter->ProgressBar()->GetInChildren<engine::StateSwitch>(true);
    // The names of NotificationState double as names in the prefab, here for the switch's states
    // and below for the child with the label. Renaming a value means renaming both there.
    UIUtils::SafeSetState(pip, engine::EnumName(state));
    UIUtils::SafeSetActive(Dust.Get(), state == Status::TimeToClean);
    // During a mayhem the time until it ends, otherwise until the next bunnies. It is written only
    // if the state has a child of its own.
    const std::int64_t seconds = state == Status::MayhemActive
                                     ? BunnyMayhem::GetMayhemSecondsRemaining()
                                     : DustBunnySpawnHandler::GetSecondsUntilNextSpawn();
    const engine::Object* shown = pip ? pip->Owner()->Find(engine::EnumName(state)) : nullptr;
    if (shown)
        UIUtils::SafeSetText(shown->GetInChildren<engine::Label>(true),
                             Timer::GetDisplayString(engine::TimeSpan::FromSeconds(double(seconds)), 2));
}

void DragonHouseBeacon::OnTap() {
    BouncingArrow::Disable(HelpArrowTypeID::DragonHouseBeacon);
    VGAnalyticsHelper::SendDragonHouseFunnelEvent("click");
    if (!DragonHouseManager::IsLoaded()) { // since it was placed
        DragonHouseManager::ReportDataProblem();
        return DragonHouseManager::ShowGenericErrorPopup();
    }
    BeaconEvents::SendFunnelEvent(Type(), IsUnlocked() ? "click" : "locked");
    if (IsUnlocked())
        return PopupManager::Show(
            std::make_shared<DragonHouseEntryDefinition>(0, BunnyMayhem::GetNextMayhemRewardId()),
            PopupAdditionMode::STACK);
    // Only a locked beacon gets this far; the popup tells how many dragon points it takes.
    VGAnalyticsHelper::SendDragonHouseFunnelEvent("pre_enter");
    PopupManager::Show(
        std::make_shared<UnlockDPFeatureDefinition>("Canvas-DragonHouse_Beacon_Unlock", FeatureDPThreshold()),
        PopupAdditionMode::STACK);
}

} // namespace game
