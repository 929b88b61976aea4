/*
 * Declares the dialog for buying camp land: its widgets, the events of its two buttons, and the id
 * that carries the chosen land from Fill to the purchase.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/shop/land/PremiumLandPopupDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_NGUI_PremiumLand : public ModalView<PremiumLandPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_PremiumLand, NGUI_ModalDialog)
public:
    engine::Ref<engine::Button> PurchaseButton; // once the land's goal is met
    engine::Ref<engine::Label> PriceText, PremiumLandDescription, DiscountPercentageLabel;
    engine::Ref<engine::Object> Discount;
    FIELDS(Component_NGUI_PremiumLand, PurchaseButton, PriceText, PremiumLandDescription,
           DiscountPercentageLabel, Discount)

    void Event_PurchaseButtonPressed();
    void Event_HidePressed() { Hide(); }
    METHODS(Component_NGUI_PremiumLand, Event_PurchaseButtonPressed, Event_HidePressed)

protected:
    void Fill(const PremiumLandPopupDefinition& definition) override;

private:
    // Set by Fill and read by Event_PurchaseButtonPressed, which isn't handed the definition; it
    // is empty before the first Fill.
    std::string m_land;
};

} // namespace game
