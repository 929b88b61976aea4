#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class TimeLeft;

ENUM(CloudIsleModalMode, int,
     Info = 0, // how the isle works
     Reset)    // all locks are open: another one can be had

struct CloudIsleModalDefinition : ModalDialogDefinition {
    explicit CloudIsleModalDefinition(CloudIsleModalMode mode)
        : ModalDialogDefinition("ModalCloudIsle"), Mode(mode) {}

    CloudIsleModalMode Mode;
};

class Component_UGUI_ModalCloudIsle : public ModalView<CloudIsleModalDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_ModalCloudIsle, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::StateSwitch> ModeStateSwitch; // the modes by name; "Empty" without a lock
    engine::Ref<engine::Label> Title, GemCostLabel;
    engine::Ref<TimeLeft> NextIsleTimeLeft;
    FIELDS(Component_UGUI_ModalCloudIsle, ModeStateSwitch, Title, GemCostLabel, NextIsleTimeLeft)

    void BT_OnOkayButtonClicked() { Hide(); }
    void BT_OnTapPayToReset();
    METHODS(Component_UGUI_ModalCloudIsle, BT_OnOkayButtonClicked, BT_OnTapPayToReset)

protected:
    void Fill(const CloudIsleModalDefinition& definition) override;

private:
    DoubleTapGuard m_guard; // since it opened
};

// On the picture of the isle: the dark shape of what it wants now.
class CloudIsleWish : public engine::Component {
    COMPONENT(CloudIsleWish, engine::Component)
public:
    void OnEnabled() override;
};

// Tells that what the isle wants stands in the camp.
class Component_UGUI_ModalCloudIsle_Surfacing : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalCloudIsle_Surfacing, UGUI_UpgradedModalDialog)
public:
    void BT_OnOkayButtonClicked(); // shows the isle
    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalCloudIsle_Surfacing, BT_OnOkayButtonClicked, OnClose)
};

} // namespace game
