/*
 * Declares the three windows that show a fly-by offer: one more for a set, a choice of items, or a
 * pack for money. Each window pairs a definition, which names the dialog and carries a reference
 * to the live offer, with a view that receives that definition in Fill. The offer itself keeps the
 * state, so the views declare references to widgets and no copy of price or stock. Taps come in
 * through the public handlers.
 */
#pragma once

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/PriceTag.h"

#include <vector>

namespace game {

// Forward declarations are enough while this header holds just references and Refs to these types.
// Code that calls into them has to include their own headers.
class FlyByShopIAPOffer;
class FlyByShopItemsOffer;
class FlyByShopSetOffer;
class ShopBasket;
class ShopV2_GemItemView;

// There are two set offers, one for the camp and one for events, so the definition has to carry
// the one that was tapped.
struct FlyBySetOfferDefinition : ModalDialogDefinition {
    explicit FlyBySetOfferDefinition(FlyByShopSetOffer& offer)
        : ModalDialogDefinition("ModalFlyBySetOffer"), Offer(offer) {}
    // A reference, not a copy: buying must change the real offer. The offer has to outlive the
    // window, which holds for the static instances.
    FlyByShopSetOffer& Offer;
};
struct FlyByItemOffersDefinition : ModalDialogDefinition {
    explicit FlyByItemOffersDefinition(FlyByShopItemsOffer& offer)
        : ModalDialogDefinition("ModalFlyByItemOffers"), ItemsOffer(offer) {}
    FlyByShopItemsOffer& ItemsOffer;
};
struct FlyByIAPOfferDefinition : ModalDialogDefinition {
    explicit FlyByIAPOfferDefinition(FlyByShopIAPOffer& offer)
        : ModalDialogDefinition("ModalFlyByIAPOffer"), Offer(offer) {}
    // OfferedPack() on this offer is null until a pack has been drawn, and it still returns the
    // latest pack after the offer has ended.
    FlyByShopIAPOffer& Offer;
};

// One more of what the player has, among its like.
class Component_UGUI_ModalFlyBySetOffer : public ModalView<FlyBySetOfferDefinition, UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalFlyBySetOffer, UGUI_ModalDialog)
public:
    engine::Ref<engine::Label> HeaderLabel, DescriptionLabel, CostLabel;
    engine::Ref<engine::Object> GemIcon; // beside the cost
    // Five; the outer ones only for a set of five.
    std::vector<engine::Ref<Component_UGUI_DrawnObjectIcon>> Images;
    FIELDS(Component_UGUI_ModalFlyBySetOffer, HeaderLabel, DescriptionLabel, CostLabel, GemIcon, Images)

    void OnPurchaseClicked();
    // Asks for the window to close; OnClosed below is the separate override of the base class.
    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalFlyBySetOffer, OnPurchaseClicked, OnClose)

protected:
    // The const covers the definition but not what its reference points to, so the offer can still
    // be changed through it.
    void Fill(const FlyBySetOfferDefinition& definition) override;
    void OnClosed() override;
};

// One thing of several that can be bought.
class PurchasableMatchObjectView : public engine::Component {
    COMPONENT(PurchasableMatchObjectView, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> WorldIcon;
    engine::Ref<engine::Picture> Recess; // tinted by rarity
    engine::Ref<engine::Label> ItemName;
    engine::Ref<engine::StateSwitch> Line; // "Price" or "SoldOut"
    engine::Ref<PriceTag> Cost;
    FIELDS(PurchasableMatchObjectView, WorldIcon, Recess, ItemName, Line, Cost)
};

// Three things. What is bought waits in the bubble at the corner.
class Component_UGUI_ModalFlyByItemOffers : public ModalView<FlyByItemOffersDefinition, UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalFlyByItemOffers, UGUI_ModalDialog)
public:
    std::vector<engine::Ref<PurchasableMatchObjectView>> ItemViews;
    engine::Ref<ShopBasket> PurchaseBubbleView;
    engine::Ref<engine::Object> BubbleTooltip;
    FIELDS(Component_UGUI_ModalFlyByItemOffers, ItemViews, PurchaseBubbleView, BubbleTooltip)

    void OnPurchaseClicked(int index);
    void OnInfoClicked(int index);
    void OnBubbleTapped();
    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalFlyByItemOffers, OnPurchaseClicked, OnInfoClicked, OnBubbleTapped, OnClose)

protected:
    void Fill(const FlyByItemOffersDefinition& definition) override;
    void OnClosed() override;

private:
    void RenderItems();
};

// A pack for money.
class Component_UGUI_ModalFlyByIAPOffer : public ModalView<FlyByIAPOfferDefinition, UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalFlyByIAPOffer, UGUI_ModalDialog)
public:
    engine::Ref<engine::Label> PriceLabel;
    engine::Ref<engine::Button> BuyButton;
    engine::Ref<ShopV2_GemItemView> Gems; // as in the shop, but without a price
    engine::Ref<engine::Object> BonusObjects;
    FIELDS(Component_UGUI_ModalFlyByIAPOffer, PriceLabel, BuyButton, Gems, BonusObjects)

    void OnPurchaseClicked();
    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalFlyByIAPOffer, OnPurchaseClicked, OnClose)

protected:
    void Fill(const FlyByIAPOfferDefinition& definition) override;
    void OnClosed() override;
};

} // namespace game
