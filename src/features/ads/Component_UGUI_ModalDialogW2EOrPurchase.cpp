/*
 * Fills the dialog that offers a video, a purchase or both, and runs the action of the choice
 * made. Both choices go through HideAndRun, while the close button hides the dialog without
 * running either action.
 */
#include "features/ads/Component_UGUI_ModalDialogW2EOrPurchase.h"

#include "engine/object/Register.h"
#include "features/ads/W2EManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalDialogW2EOrPurchase)

void Component_UGUI_ModalDialogW2EOrPurchase::Fill(const ModalW2EOrPurchaseDefinition& definition) {
    // The video offer is reported as seen only if its half is shown; a dialog with just the
    // purchase reports nothing.
    if (definition.W2EEnabled)
        W2EManager::Instance().OnFeatureVisible(W2EManager::Feature::RefillRenewableCurrency);
    UIUtils::SafeSetActive(W2EContainer, definition.W2EEnabled);
    UIUtils::SafeSetActive(PurchaseContainer, definition.PurchaseEnabled);
    UIUtils::SafeSetText(HeaderText, definition.HeaderText);
    UIUtils::SafeSetText(W2EHeaderText, definition.W2EHeaderText);
    UIUtils::SafeSetText(PurchaseHeaderText, definition.PurchaseHeaderText);
    UIUtils::SafeSetText(PurchaseButtonText, Localization::Number(definition.PurchaseCost));
    UIUtils::SafeSetSprite(W2ERewardIcon, definition.W2EIcon);
    UIUtils::SafeSetSprite(PurchaseRewardIcon, definition.PurchaseIcon);
}

void Component_UGUI_ModalDialogW2EOrPurchase::BT_CloseButtonTapped() {
    AudioManager::Play(SoundBundleId::SFX_Bundle_PageFlipSound);
    Hide();
}

void Component_UGUI_ModalDialogW2EOrPurchase::HideAndRun(Action ModalW2EOrPurchaseDefinition::* callback) {
    // The action is copied out first, so that running it doesn't depend on m_definition after
    // Hide. An action that opens a popup of its own does so after this dialog was told to hide.
    const Action action = static_cast<const ModalW2EOrPurchaseDefinition&>(*m_definition).*callback;
    Hide();
    Run(action);
}

} // namespace game
