#include "features/beacons/BeaconDialogs.h"

#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/beacons/BeaconMissionManager.h"
#include "presentation/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_BeaconMissionSkipConfirm)
REGISTER_COMPONENT(Modal_BeaconRewardDescription)

void Modal_BeaconMissionSkipConfirm::Fill(const BeaconMissionSkipConfirmDefinition& definition) {
    UIUtils::SafeSetText(SkipLabel, std::to_string(definition.Mission.SkipPrice));
}
// It closes first, so that what follows may open another.
void Modal_BeaconMissionSkipConfirm::OnSkip() {
    const Action confirmed = m_definition->ConfirmCallback;
    Hide();
    Run(confirmed);
}

static void ShowBeaconAt(int level, engine::Label* label, engine::Picture* picture) {
    constexpr int k_pictures = 4;
    UIUtils::SafeSetText(
        label, engine::FormatText(Localization::Translate("Dialogs/Beacon_Upgrade_Preview"), level + 1));
    const std::string sprite = "beacon_event_" + std::to_string(std::min(level + 1, k_pictures));
    UIUtils::SafeSetSprite(picture, engine::SpriteLibrary::Get(sprite));
}

void Modal_BeaconRewardDescription::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const BeaconPtr beacon = BeaconData::Of(FeatureBeaconType::GrindingEvent);
    const int level = BeaconMissionManager::LevelOf(FeatureBeaconType::GrindingEvent);
    ShowBeaconAt(level, currentBeaconLevelValue, currentBeaconLevelIcon);
    const bool grows = beacon && !beacon->IsLastLevel(level);
    UIUtils::SafeSetActive(arrow.Get(), grows);
    UIUtils::SafeSetActive(nextBeaconParent.Get(), grows);
    if (grows) ShowBeaconAt(level + 1, nextBeaconLevelValue, nextBeaconLevelIcon);
}
void Modal_BeaconRewardDescription::OnConfirm() {
    const Action confirmed = m_definition->ConfirmCallback;
    Hide();
    Run(confirmed);
}

} // namespace game
