/*
 * Pairs the data of a dialog with two offers with the view that shows it. Whoever opens the dialog
 * fills in a definition, and Fill carries its values over to the labels, containers and pictures.
 * A tap on an offer then runs the matching callback from the same definition.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct ModalW2EOrPurchaseDefinition : ModalDialogDefinition {
    ModalW2EOrPurchaseDefinition() : ModalDialogDefinition("ModalW2EOrPurchase") { ObscureScreen = false; }

    // Unless told otherwise, only the purchase is shown. The video half has to be switched on
    // after checking that a video is available.
    bool W2EEnabled = false, PurchaseEnabled = true;
    std::string HeaderText, W2EHeaderText, PurchaseHeaderText;
    std::string W2EIcon, PurchaseIcon; // object templates
    int PurchaseCost = 0;              // gems
    // One of these runs after a tap on its offer; closing the dialog runs neither.
    Action W2ECallback, PurchaseCallback;
};

// Offers the same thing for a rewarded video and for gems, as far as each is possible.
class Component_UGUI_ModalDialogW2EOrPurchase
    : public ModalView<ModalW2EOrPurchaseDefinition, UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalDialogW2EOrPurchase, UGUI_ModalDialog)
public:
    engine::Ref<engine::Label> HeaderText, W2EHeaderText, PurchaseHeaderText, PurchaseButtonText;
    engine::Ref<engine::Object> W2EContainer, PurchaseContainer;
    engine::Ref<engine::Picture> W2ERewardIcon, PurchaseRewardIcon;
    FIELDS(Component_UGUI_ModalDialogW2EOrPurchase, HeaderText, W2EHeaderText, PurchaseHeaderText,
           PurchaseButtonText, W2EContainer, PurchaseContainer, W2ERewardIcon, PurchaseRewardIcon)

    void BT_W2ETapped() { HideAndRun(&ModalW2EOrPurchaseDefinition::W2ECallback); }
    void BT_PurchaseTapped() { HideAndRun(&ModalW2EOrPurchaseDefinition::PurchaseCallback); }
    void BT_CloseButtonTapped();
    METHODS(Component_UGUI_ModalDialogW2EOrPurchase, BT_W2ETapped, BT_PurchaseTapped, BT_CloseButtonTapped)

protected:
    void Fill(const ModalW2EOrPurchaseDefinition& definition) override;

private:
    // Takes a pointer to a member, so both buttons share one routine and the callback is read from
    // the definition only at the tap.
    void HideAndRun(Action ModalW2EOrPurchaseDefinition::* callback);
};

} // namespace game
