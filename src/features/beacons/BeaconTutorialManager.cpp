/*
 * Teaches the beacon in three steps: the intro, the first reward and the first upgrade. Each step
 * has two stored settings, started and finished, and is pending between them; while a step is
 * pending, the event beacon carries an arrow. The routines wait until the player is free, then
 * Play marks the step as started, moves the camera and shows the tip. SetFinished ends a step and
 * refreshes the arrow.
 */
#include "features/beacons/BeaconTutorialManager.h"

#include "board/view/CameraManager.h"
#include "features/beacons/BeaconMissionManager.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Tutorial = BeaconTutorialManager;
using engine::Routine;
using engine::Seconds;

struct TutorialStep {
    const char *started, *finished; // settings
    GameTipTypeID tip;
};
static const TutorialStep& Of(Tutorial::Step step) {
    // The step's number picks the row, so the rows must stay in the order of Step. The settings'
    // names are the keys in the player's storage; changing one would make the step look as if it
    // never happened.
    static constexpr TutorialStep k_steps[] = {
        {"BeaconMainUnlockTutorialStarted", "BeaconMainUnlockTutorialFinished",
         GameTipTypeID::BeaconUpgrades_Tut_BeaconUpgrades_1},
        {"BeaconClaimRewardTutorialStarted", "BeaconClaimTutorialFinished",
         GameTipTypeID::BeaconUpgrades_Tut_BeaconUpgrades_2},
        {"BeaconUpgradeTutorialStarted", "BeaconUpgradeTutorialFinished",
         GameTipTypeID::BeaconUpgrades_Tut_BeaconUpgrades_3}};
    return k_steps[int(step)];
}
static bool WasSet(const char* setting) {
    return VGServices::GetDB()->GetBool(setting);
}
static void Remember(const char* setting) {
    VGServices::GetDB()->SetBool(setting, true, true);
}

bool Tutorial::IsPending(Step step) {
    return WasSet(Of(step).started) && !IsFinished(step);
}
bool Tutorial::IsFinished(Step step) {
    return WasSet(Of(step).finished);
}
void Tutorial::SetFinished(Step step, FeatureBeaconType type) {
    if (type == FeatureBeaconType::Season || IsFinished(step)) return; // that one teaches by itself
    Remember(Of(step).finished);
    UpdateBeaconArrow(type);
}

void Tutorial::UpdateBeaconArrow(FeatureBeaconType type) {
    if (type != FeatureBeaconType::GrindingEvent) return; // the only one with an arrow
    // Three steps share one arrow, so it is first taken away and comes back only if one of them is
    // still pending.
    BouncingArrow::Disable(HelpArrowTypeID::GrindingBeacon);
    if (IsPending(Step::Intro) || IsPending(Step::Reward) || IsPending(Step::Upgrade))
        BouncingArrow::Enable(HelpArrowTypeID::GrindingBeacon);
}

static void Frame(FeatureBeaconType type) {
    const BeaconPtr beacon = BeaconData::Of(type);
    CameraManager* camera = CameraManager::Instance();
    if (!beacon || !camera) return;
    // The camera moves even if no cinematic could begin, but only one begun here is ended here.
    const bool isCinematic = VGCinematicController::TryStartCinematicZoom(1, 8);
    camera->SwoopTo({beacon->UnlockedPosition.x, beacon->UnlockedPosition.y - 2});
    if (isCinematic) VGCinematicController::EndCinematic(1.5f, false);
}

static Routine Play(Tutorial::Step step, FeatureBeaconType type) {
    // Stored before the first wait, so IsToCome turns false at once and the step doesn't play
    // again if this is cut short.
    Remember(Of(step).started);
    Frame(type);
    co_await Seconds{2};
    TomeTipManager::ShowGameTip(Of(step).tip);
    Tutorial::UpdateBeaconArrow(type);
}

static bool IsPlayerFree() {
    return !VGCinematicController::IsInCinematic() && !PopupManager::CurrentDialog();
}

Routine Tutorial::PlayBeaconIntroTutorial(FeatureBeaconType type) {
    Remember(Of(Step::Intro).started); // whoever leaves before it plays still finds the arrow
    while (!IsPlayerFree()) co_await Seconds{0.5f};
    co_await Play(Step::Intro, type);
}

static bool IsToCome(Tutorial::Step step) { // who was quicker needs no lesson
    return !WasSet(Of(step).started) && !Tutorial::IsFinished(step);
}

Routine Tutorial::WaitForRewardTutorial(FeatureBeaconType type) {
    while (IsToCome(Step::Reward)) {
        // With a mission there GetMission isn't null: it returns the current one, or draws from a
        // pool that holds one that can be done.
        const bool isDone = BeaconMissionManager::HasMission(type) && // else it would begin one
                            BeaconMissionManager::GetMission(type)->IsCompleted();
        // Play sets the started setting, which ends the loop at its next check. If the player is
        // busy, the loop asks again a second later.
        if (isDone && IsPlayerFree()) co_await Play(Step::Reward, type);
        co_await Seconds{1};
    }
}
Routine Tutorial::WaitForUpgradeTutorial(FeatureBeaconType type) {
    // Also ends without a lesson if SetFinished was called for this step in the meantime.
    while (IsToCome(Step::Upgrade)) {
        if (BeaconMissionManager::IsUpgradeReady(type) && IsPlayerFree()) co_await Play(Step::Upgrade, type);
        co_await Seconds{1};
    }
}

} // namespace game
