/*
 * Fills the beacon dialogs from their definitions and from the beacon's current level and
 * progress. The skip and reward dialogs hand the player's decision back through callbacks, while
 * the upgrade error just shows two bars and a reason. The picture and progress helpers keep levels
 * and counts looking alike wherever they are used.
 */
#include "features/beacons/BeaconDialogs.h"

#include "board/objects/DrawnObjectLists.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/beacons/BeaconMissionManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_BeaconMissionSkipConfirm)
REGISTER_COMPONENT(Modal_BeaconRewardDescription)
REGISTER_COMPONENT(ModalDialog_SeasonUpgradeError)

std::string BeaconSprite(FeatureBeaconType type, int level) {
    constexpr int k_pictures = 4;
    // Levels count from 0 and pictures from 1: level 0 takes picture 1, level 2 takes picture 3,
    // and from level 3 on it stays at picture 4.
    return (type == FeatureBeaconType::Season ? "beacon_season_" : "beacon_event_") +
           std::to_string(std::min(level + 1, k_pictures));
}

void ShowBeaconNeed(engine::Slider* bar, engine::Label* label, int has, int needs) {
    // A need of 0 fills the bar instead of dividing by zero. With 2 of 5 the bar stands at 0.4 and
    // the label says "2 / 5"; from 5 on the label says that it is fulfilled.
    UIUtils::SafeSetSlider(bar, needs > 0 ? float(has) / float(needs) : 1);
    UIUtils::SafeSetText(label, has >= needs ? Localization::Translate("Dialogs/SB_SR_Fulfilled")
                                             : std::to_string(has) + " / " + std::to_string(needs));
}

void Modal_BeaconMissionSkipConfirm::Fill(const BeaconMissionSkipConfirmDefinition& definition) {
    UIUtils::SafeSetText(TitleLabel, Localization::Translate(definition.Title));
    UIUtils::SafeSetText(TextLabel, Localization::Translate(definition.Text));
    UIUtils::SafeSetText(SkipLabel, std::to_string(definition.Price));
    UIUtils::SafeSetState(Ways, definition.Price > 0 ? "Price" : "Free");
}
// It closes first, so that what follows may open another.
void Modal_BeaconMissionSkipConfirm::OnSkip() {
    // Copied first, so that running it doesn't depend on the definition after the dialog is
    // hidden.
    const Action confirmed = m_definition->ConfirmCallback;
    // OnClosed runs this callback, so without emptying it a confirmed skip would count as a
    // refusal as well.
    m_definition->CloseCallback = {}; // for who thinks better of it
    Hide();
    Run(confirmed);
}

static void ShowBeaconAt(int level, engine::Label* label, engine::Picture* picture) {
    UIUtils::SafeSetText(label, Localization::Translate("Dialogs/Beacon_Upgrade_Preview", level + 1));
    UIUtils::SafeSetSprite(picture,
                           engine::SpriteLibrary::Get(BeaconSprite(FeatureBeaconType::GrindingEvent, level)));
}

void Modal_BeaconRewardDescription::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const BeaconPtr beacon = BeaconData::Of(FeatureBeaconType::GrindingEvent);
    const int level = BeaconMissionManager::LevelOf(FeatureBeaconType::GrindingEvent);
    ShowBeaconAt(level, currentBeaconLevelValue, currentBeaconLevelIcon);
    // With three levels, 0 to 2 still have a next one and 3 is the end. Without a beacon there is
    // no next one either, and the current picture stands alone.
    const bool grows = beacon && !beacon->IsLastLevel(level);
    UIUtils::SafeSetActive(arrow.Get(), grows);
    UIUtils::SafeSetActive(nextBeaconParent.Get(), grows);
    // The title and words below are set just for a beacon that can't grow; else they are left as
    // they were.
    if (grows) return ShowBeaconAt(level + 1, nextBeaconLevelValue, nextBeaconLevelIcon);
    UIUtils::SafeSetText(title, Localization::Translate("Dialogs/Beacon_Grinding_Event_Title"));
    UIUtils::SafeSetText(words, Localization::Translate("Dialogs/MissionNPC_UpgradeMax"));
}
void Modal_BeaconRewardDescription::OnConfirm() {
    // Unlike in the skip dialog, the CloseCallback stays, so a confirmation doesn't keep OnClosed
    // from running it.
    const Action confirmed = m_definition->ConfirmCallback;
    Hide();
    Run(confirmed);
}

void ModalDialog_SeasonUpgradeError::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const BeaconPtr beacon = BeaconData::Of(FeatureBeaconType::Season);
    const SaveData_BeaconLevelProgress& progress =
        BeaconMissionManager::GetProgress(FeatureBeaconType::Season);
    // This must come before LevelAt is used below: a beacon without levels counts as being at its
    // last one, and LevelAt would give null for it.
    if (!beacon || beacon->IsLastLevel(progress.Level)) return Refuse();
    // Missions are counted within the level, but power is the whole sum. With mission thresholds
    // of 5, 10 and 20, level 1 needs 5 more missions, while its DpThreshold is compared with all
    // of the camp's power.
    const int missions = beacon->MissionsNeededIn(progress.Level),
              power = beacon->LevelAt(progress.Level)->DpThreshold;
    const bool lacksMissions = progress.MissionProgressInLevel < missions,
               lacksPower = DrawnObjectLists::GetCampDragonPower() < power;
    ShowBeaconNeed(_missions, _missionsText, progress.MissionProgressInLevel, missions);
    ShowBeaconNeed(_dragonPower, _dragonPowerText, DrawnObjectLists::GetCampDragonPower(), power);
    // Both lacks are tested first, then missions alone; the power text is what remains.
    UIUtils::SafeSetText(_description, Localization::Translate(
                                           lacksMissions && lacksPower ? "Dialogs/SB_SR_Error_NotEnoughBoth"
                                           : lacksMissions             ? "Dialogs/SB_SR_Error_NotEnoughSR"
                                                                       : "Dialogs/SB_SR_Error_NotEnoughDR"));
}

} // namespace game
