/*
 * Declares the popup for one offer, the menu that lists them all and the row that stands for one
 * of them. A definition carries the offer into the popup; the menu fills its rows, and a pressed
 * row hands its id back to the menu, which opens the offer.
 */
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "features/crm/HCCRMOffer.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// A forward declaration is enough here, as the class is just named in references; the code that
// uses it includes its header.
class TimeLeft;

// Holds its own copy of the offer, so the popup can still read it after the service has dropped
// it.
class ModalCRMOfferBundleDefinition : public ModalDialogDefinition {
public:
    ModalCRMOfferBundleDefinition(HCCRMOffer offer, bool isFirstTime)
        : ModalDialogDefinition("ModalDialog_CRMOffer"),
          crmOffer(std::move(offer)),
          isFirstTime(isFirstTime) {
        // A tap beside the popup must not close it, since that could pass by the question for
        // one-time offers.
        CloseWithExternalTap = false;
    }
    HCCRMOffer crmOffer;
    // Chooses the event in Fill: "first_popup" when true, "popup_shown" when false.
    bool isFirstTime; // it opened by itself
};

// One offer: what is inside, and what it costs.
class Modal_CRMOffer : public ModalView<ModalCRMOfferBundleDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_CRMOffer, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> packNameLabel, onceLabel, buyLabel, savingsLabel, descriptionLabel;
    engine::Ref<engine::Object> savingsContainer, offerGrid, gemIcon;
    engine::Ref<engine::Picture> offerImage;
    engine::Ref<TimeLeft> remainingTime;
    FIELDS(Modal_CRMOffer, packNameLabel, onceLabel, buyLabel, savingsLabel, descriptionLabel,
           savingsContainer, offerGrid, gemIcon, offerImage, remainingTime)

    void OnClickBuyButton();
    void OnClickCloseButton();
    METHODS(Modal_CRMOffer, OnClickBuyButton, OnClickCloseButton)

    void Tick() override;

protected:
    void Fill(const ModalCRMOfferBundleDefinition& definition) override;
    void OnClosed() override;

private:
    void ShowThings();
    void ShowPicture(const engine::TexturePtr& picture);
    // The cast isn't checked, so the definition must be set and of this type. The reference lasts
    // no longer than the definition, so copy the offer before hiding.
    const HCCRMOffer& Offer() const {
        return static_cast<const ModalCRMOfferBundleDefinition&>(*m_definition).crmOffer;
    }
};

// All offers that run.
class Component_NGUI_CRMOfferMenu : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_CRMOfferMenu, NGUI_ModalDialog)
public:
    engine::Ref<engine::ListView> Rows;
    FIELDS(Component_NGUI_CRMOfferMenu, Rows)

    void Close() { Hide(); }
    METHODS(Component_NGUI_CRMOfferMenu, Close)

    static void TriggerMenu(); // a single offer opens at once

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Open(const std::string& offerId);
    // Public because a row calls it once its offer has ended.
    void ShowRows();
};

class Component_NGUI_CRMShopMenuScrollItem : public engine::Component {
    COMPONENT(Component_NGUI_CRMShopMenuScrollItem, engine::Component)
public:
    engine::Ref<engine::Picture> m_icon;
    engine::Ref<engine::Label> m_productName, m_cost, m_discount;
    engine::Ref<engine::Object> gemIcon, m_discountPlace;
    engine::Ref<TimeLeft> m_remainingTime;
    FIELDS(Component_NGUI_CRMShopMenuScrollItem, m_icon, m_productName, m_cost, m_discount, gemIcon,
           m_discountPlace, m_remainingTime)

    void Event_Pressed();
    METHODS(Component_NGUI_CRMShopMenuScrollItem, Event_Pressed)

    void SetInfo(const HCCRMOffer& offer, Component_NGUI_CRMOfferMenu& menu);
    void Tick() override;

private:
    engine::Routine SayThatItIsOver();

    // Keeps Tick from announcing the end twice; SetInfo clears it.
    bool m_isOver = false;
    // Empty until SetInfo, and Tick does nothing until then.
    std::string m_offerId;
    engine::Ref<Component_NGUI_CRMOfferMenu> m_menu;
};

} // namespace game
