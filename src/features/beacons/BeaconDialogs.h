#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "save/records/features/SaveData_BeaconMissionProgress.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct BeaconMissionSkipConfirmDefinition : ModalDialogDefinition {
    explicit BeaconMissionSkipConfirmDefinition(SaveData_BeaconMission mission)
        : ModalDialogDefinition("ModalDialog_BeaconMissionSkipConfirm"), Mission(std::move(mission)) {}

    SaveData_BeaconMission Mission;
};

// Asks before a mission goes for gems.
class Modal_BeaconMissionSkipConfirm
    : public ModalView<BeaconMissionSkipConfirmDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_BeaconMissionSkipConfirm, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> SkipLabel;
    FIELDS(Modal_BeaconMissionSkipConfirm, SkipLabel)

    void OnSkip();
    void OnClose() { Hide(); }
    METHODS(Modal_BeaconMissionSkipConfirm, OnSkip, OnClose)

protected:
    void Fill(const BeaconMissionSkipConfirmDefinition& definition) override;
};

// The event beacon as it is, and as it will be.
class Modal_BeaconRewardDescription : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_BeaconRewardDescription, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> currentBeaconLevelValue, nextBeaconLevelValue;
    engine::Ref<engine::Picture> currentBeaconLevelIcon, nextBeaconLevelIcon;
    engine::Ref<engine::Object> arrow, nextBeaconParent;
    FIELDS(Modal_BeaconRewardDescription, currentBeaconLevelValue, nextBeaconLevelValue,
           currentBeaconLevelIcon, nextBeaconLevelIcon, arrow, nextBeaconParent)

    void OnConfirm();
    METHODS(Modal_BeaconRewardDescription, OnConfirm)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
