// What leads from the camp to the missions: the beacon, the button, and reminders.
#include "features/dragon_missions/DragonMissionsBeacon.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "data/DragonPowerGoal.h"
#include "data/currencies/Currencies.h"
#include "data/time/Timer.h"
#include "engine/object/Register.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/notifications/VGNotifications.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

REGISTER_COMPONENT(DragonMissionsBeacon)

using Manager = DragonMissionsManager;
using FTUE = Manager::FTUE;

// Shared by the badge on the beacon and the one on the button, so that both light up for the same
// reasons.
static bool IsSomethingWaiting() {
    return Manager::HasReadyToClaimMission() || Manager::HasNewlyUnlockedWorld();
}

// --- The beacon ---

static const BeaconSource s_missionsBeacon([] {
    // Gives one beacon or none: the feature must be on and the experiment must name a prefab. The
    // experiment is read when the function is called, not when this static is made.
    const FeatureBeaconExperiment& beacon = k_dragonMissionsExperiment->BeaconConfig;
    return Manager::IsFeatureEnabled() && !beacon.Prefab.empty() ? std::vector{beacon}
                                                                 : std::vector<FeatureBeaconExperiment>();
});
// Gives the power at which the beacon opens, and 0 as soon as the missions are unlocked.
static const DragonPowerGoal s_missionsGoal("Missions/Title", [] {
    return Manager::IsFeatureUnlocked() ? 0 : BeaconData::PowerFor(FeatureBeaconType::DragonMissions);
});

bool DragonMissionsBeacon::IsFeatureUnlocked() const {
    return Manager::IsFeatureUnlocked();
}
// An entry in the list is enough, whether its time still runs or is already over.
bool DragonMissionsBeacon::IsFeatureLive() const {
    return !Manager::Saved.ActiveMissions.empty();
}
int DragonMissionsBeacon::FeatureDPThreshold() const {
    return Manager::GetUnlockDP();
}
void DragonMissionsBeacon::OnPlaced() {
    StartRoutine(KeepTime());
}

// Waits until the beacon is unlocked and no cinematic plays, then refreshes the display once a
// second without end.
engine::Routine DragonMissionsBeacon::KeepTime() {
    // Must be noted before the waiting, after which the beacon is always unlocked. Only a beacon
    // that opens while it stands here gets the pause for the banner; one that was open already
    // goes on without it.
    const bool isCelebrated = !IsUnlocked();
    while (!IsUnlocked() || VGCinematicController::IsInCinematic()) co_await engine::Seconds{1};
    constexpr float k_banner = 2.5f;
    if (isCelebrated) co_await engine::Seconds{k_banner};
    // Runs at each placing, but does nothing once the player is past this step.
    Manager::MarkFTUEStateComplete(FTUE::Locked);
    DragonMissionEvents::SendBeaconFunnel("visible");
    if (Manager::IsFTUEStepActive(FTUE::TapBeacon))
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_DragonMissions_Unlocked);
    while (true) {
        ShowTime();
        co_await engine::Seconds{1};
    }
}

// Brings arrow, badge and meter in line with the present state. It keeps nothing of its own, so it
// can be called at any time.
void DragonMissionsBeacon::ShowTime() {
    constexpr float k_belowBeacon = -1.75f;
    // The arrow goes first: while the player is still to tap the beacon for the first time, the
    // badge stays hidden even if something waits.
    const bool isToBeTapped = Manager::IsFTUEStepActive(FTUE::TapBeacon);
    UIUtils::SafeSetActive(TapArrow.Get(), isToBeTapped);
    UIUtils::SafeSetActive(BadgeContainer.Get(), !isToBeTapped && IsSomethingWaiting());
    const std::int64_t left = Manager::GetSecondsToClosestMissionComplete();
    if (left <= 0) return Object().DetachProgressBar();
    Component_ProgressMeter* meter = Object().GetProgressBar();
    // The meter is attached once and then found again on later calls. If attaching fails, this
    // call shows no time and the next one tries again.
    if (!meter)
        meter = Object().AttachProgressBar("NGUI_InWorld_ProgressMeter_AlarmBonus", true, k_belowBeacon);
    if (!meter) return;
    constexpr float k_longest = 3600;
    // The meter covers the last hour only. With 900 seconds left it stands at 0.75; with 7200 left
    // the result would be -1, so it is held at 0 until less than an hour remains.
    meter->SetProgress(std::max(1 - float(left) / k_longest, 0.f));
    meter->SetText(Timer::GetDisplayString(float(left), false));
}

// A tap on a locked beacon is only told to the analytics. On an open one the step is completed
// before the map opens, so that the map already finds the next step active.
void DragonMissionsBeacon::OnTap() {
    DragonMissionEvents::SendBeaconFunnel(IsUnlocked() ? "click" : "pre_enter");
    if (!IsUnlocked()) return;
    Manager::MarkFTUEStateComplete(FTUE::TapBeacon);
    Manager::OpenWorldMap();
}

// --- The button ---

static std::string EnergyText() {
    return std::to_string(Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy)) + "/" +
           std::to_string(Currencies::GetCurrencyCapWithBoost(CurrencyID::DragonMission_Energy));
}

// Appears only when the first steps are over or tutorials are off; until then the beacon is the
// way in.
static const HudButton
    s_missionsButton({.look = "hud/DragonMissions",
                      .group = HudGroup::Main,
                      .order = 5,
                      .places = {HudButtonInfo::InHomeCampLevel},
                      .applies = [] { return Manager::IsFeatureUnlocked() && !Manager::IsFTUEActive(); },
                      .badge = [] { return HudBadge{.isReady = IsSomethingWaiting()}; },
                      .caption = [] { return HudCaption{.text = EnergyText()}; },
                      .clicked =
                          [] {
                              DragonMissionEvents::SendBeaconFunnel("hud_click");
                              Manager::OpenWorldMap();
                          }});

// --- Reminders ---

static const char* ReasonToComeBack(std::int64_t at) {
    if (Manager::IsFTUEActive()) return "FeatureUnlock";
    if (!Manager::AtMaxActiveMissions()) return "NoActiveMissions";
    if (at - Manager::Now() > Manager::GetSecondsToClosestMissionComplete()) return "MissionComplete";
    return Manager::IsCloseToMasteringAnyMission() ? "CloseToMastery" : "Retention";
}

// Adds up to two reminders: one for tomorrow with the reason that fits best, and one three days
// after the last mission began.
static const NotificationRule s_missionReminders(90, [](auto& all) {
    constexpr std::int64_t k_threeDays = 3 * 86400;
    // Must have an entry for each text that ReasonToComeBack can return, because `at` throws for
    // an unknown one. The same text also ends the key of the message.
    static const std::map<std::string, const char*> k_ids{
        {"FeatureUnlock", "dragon_missions_feature_unlocked"},
        {"NoActiveMissions", "dragon_missions_no_missions"},
        {"MissionComplete", "dragon_missions_mission_complete"},
        {"CloseToMastery", "dragon_missions_close_to_mastery"},
        {"Retention", "dragon_missions_retention"}};
    if (!Manager::IsFeatureUnlocked()) return;
    const std::int64_t tomorrow = VGNotifications::TomorrowAt(k_dragonMissionsExperiment->NotifTriggerTimeH);
    const std::string reason = ReasonToComeBack(tomorrow);
    all.push_back({eVGNotificationCategory::DragonMissions, k_ids.at(reason),
                   "Dialogs/DragonMissions_Notification_" + reason, tomorrow});
    const std::int64_t last = Manager::GetLastMissionStartTime();
    // Zero means that no start is known. A time that has already passed is left out, so after
    // three days without a new mission this reminder isn't added again.
    if (last > 0 && last + k_threeDays > Manager::Now())
        all.push_back({eVGNotificationCategory::DragonMissions, "dragon_missions_start_mission",
                       "Dialogs/DragonMissions_Notification_StartMissionRetention", last + k_threeDays});
});

} // namespace game
