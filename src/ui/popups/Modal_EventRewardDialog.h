/*
 * Declares the reward popup together with the definition that opens it. The definition names the
 * template itself, so a caller gives only a kind and a count, which reach the view through Fill.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct Modal_EventRewardDefinition : ModalDialogDefinition {
    Modal_EventRewardDefinition(std::string kind, int count)
        : ModalDialogDefinition("ModalCongratulationReward_UGUI"),
          Kind(std::move(kind)),
          RewardCount(count) {}

    std::string Kind;
    // From 2 upwards the popup uses the plural name; anything lower gets the singular one.
    int RewardCount;
};

// "You earned".
class Modal_EventRewardDialog : public ModalView<Modal_EventRewardDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_EventRewardDialog, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> RewardNameText, RewardAmountText;
    engine::Ref<Component_UGUI_DrawnObjectIcon> RewardImage;
    engine::Ref<engine::Object> InCamp; // says that it waits there
    FIELDS(Modal_EventRewardDialog, RewardNameText, RewardAmountText, RewardImage, InCamp)

    void OnOkay() { Hide(); }
    METHODS(Modal_EventRewardDialog, OnOkay)

protected:
    void Fill(const Modal_EventRewardDefinition& definition) override;
};

} // namespace game
