/*
 * Fills the three dialogs behind the flying offers and hands purchases back to the offers. After
 * Fill, each handler reaches its offer through the dialog's definition, so the dialogs hold no
 * copy of its state. Opening is reported at the end of Fill and closing in OnClosed. An offer can
 * end while its dialog is open, so the set and item dialogs ask whether it is still active before
 * they buy.
 */
#include "features/flyby/FlyByDialogs.h"

#include "board/objects/DrawnObjectLists.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/flyby/FlyByShopIAPOffer.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/Component_NGUI_CRMOfferMenu_Item.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "features/shop/items/ThingInfo.h"
#include "features/shop/window/ShopBasket.h"
#include "features/shop/window/ShopV2_GemItemView.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>
#include <array>

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalFlyBySetOffer)
REGISTER_COMPONENT(Component_UGUI_ModalFlyByItemOffers)
REGISTER_COMPONENT(Component_UGUI_ModalFlyByIAPOffer)
REGISTER_COMPONENT(PurchasableMatchObjectView)

static void TellOpened(const FlyByShopBaseOffer& offer) {
    // Fill calls this last, so a dialog that refused to open is not reported as a click.
    offer.SendFunnelEvent("click");
    AudioManager::Play(SoundClipId::SFX_UI_DialogClosed);
}

// --- One more of a set ---

static FlyByShopSetOffer& SetOfferOf(const ModalDialogDefinitionPtr& definition) {
    // The cast is unchecked: pass only the definition of a set offer dialog. The definition is
    // const, but the offer it refers to can be changed.
    return static_cast<const FlyBySetOfferDefinition&>(*definition).Offer;
}

void Component_UGUI_ModalFlyBySetOffer::Fill(const FlyBySetOfferDefinition& definition) {
    constexpr std::ptrdiff_t k_mostCounted = 5;
    const FlyByShopSetOffer& offer = definition.Offer;
    const MatchObjectDefinition* kind = offer.Kind();
    if (!kind) return Refuse(); // it has gone since the tap
    // Counts only things for which a cell is found, and at most 5. The number becomes the end of
    // the text keys, so keys from 0 to 5 are needed, and 7 owned things use the texts for 5.
    const auto owned =
        std::min(k_mostCounted,
                 std::ranges::count_if(DrawnObjectLists::ObjectsOfKind(*kind), [](const DrawnObject* object) {
                     return FlyByShopSetOffer::TryGetCellForDrawnObject(*object) != nullptr;
                 }));
    const std::string number = std::to_string(owned);
    const auto text = [&](const char* prefix) { return Localization::Translate(prefix + number); };
    UIUtils::SafeSetText(HeaderLabel, text("Dialogs/FlyByCompleteOffer_Header_"));
    UIUtils::SafeSetText(DescriptionLabel,
                         engine::FormatText(text("Dialogs/FlyByCompleteOffer_Description_"), number,
                                            owned == 1 ? kind->Name() : kind->NamePlural()));
    // How many must be owned before each picture is solid. With 1 owned, three pictures show and
    // the one that needs 2 is faint; with 3 owned, all five show and only the last, which needs 4,
    // is faint.
    constexpr std::array k_standsWithOwned{3, 1, 0, 2, 4}; // the middle one hangs on the parachute
    for (std::size_t i = 0; i < Images.size(); ++i) {
        const bool isOuter = i == 0 || i + 1 == Images.size();
        // The two outer pictures appear only from 3 owned things on, when the row of three is no
        // longer enough.
        UIUtils::SafeSetActive(Images[i], owned > 2 || !isOuter);
        if (!Images[i]) continue;
        Images[i]->CreateLayeredObject(kind->PrefabName, true);
        // at() throws beyond five entries, so Images may hold no more than five.
        Images[i]->SetAlpha(owned < k_standsWithOwned.at(i) ? 0.3f : 1); // what is still missing
    }
    const int cost = offer.Cost();
    UIUtils::SafeSetActive(GemIcon.Get(), cost > 0);
    UIUtils::SafeSetText(CostLabel, cost > 0 ? Localization::Number(cost)
                                             : Localization::Translate("Script/FreeExclamation"));
    TellOpened(offer);
}

void Component_UGUI_ModalFlyBySetOffer::OnPurchaseClicked() {
    FlyByShopSetOffer& offer = SetOfferOf(m_definition);
    const bool isGone = !offer.IsActive();
    // A purchase that fails leaves the dialog open. If the offer is already over, the click just
    // closes it, without a purchase or its sound.
    if (!isGone && !offer.Purchase()) return;
    if (!isGone) AudioManager::Play(SoundClipId::SFX_BuyFromShop);
    Hide();
}
void Component_UGUI_ModalFlyBySetOffer::OnClosed() {
    SetOfferOf(m_definition).SendFunnelEvent("close");
}

// --- Three things ---

static FlyByShopItemsOffer& ItemsOfferOf(const ModalDialogDefinitionPtr& definition) {
    return static_cast<const FlyByItemOffersDefinition&>(*definition).ItemsOffer;
}

void Component_UGUI_ModalFlyByItemOffers::Fill(const FlyByItemOffersDefinition& definition) {
    RenderItems();
    TellOpened(definition.ItemsOffer);
}

// Draws all of it from the offer's present state, so it serves both for opening and after each
// purchase.
void Component_UGUI_ModalFlyByItemOffers::RenderItems() {
    const auto& items = ItemsOfferOf(m_definition).Offers();
    for (std::size_t i = 0; i < ItemViews.size(); ++i) {
        PurchasableMatchObjectView* view = ItemViews[i];
        // Views without an item are hidden, and items beyond the last view are not shown.
        UIUtils::SafeSetActive(view, i < items.size());
        if (!view || i >= items.size()) continue;
        const MatchObjectDefinition& kind = *items[i].OfferItem;
        if (view->WorldIcon) view->WorldIcon->CreateLayeredObject(kind.PrefabName, true);
        UIUtils::SafeSetColor(view->Recess, ShelfColorOf(kind));
        UIUtils::SafeSetText(view->ItemName, kind.Name());
        // A bought item keeps its place and only changes its line, so the indexes of the others
        // stay valid for the click handlers.
        UIUtils::SafeSetState(view->Line, items[i].Purchased ? "SoldOut" : "Price");
        if (view->Cost) view->Cost->Show(CurrencyID::Premium, items[i].Cost());
    }
    const auto& bought = FlyByShopItemsOffer::Bought();
    UIUtils::SafeSetActive(PurchaseBubbleView, !bought.empty());
    if (PurchaseBubbleView) PurchaseBubbleView->Show(bought, bought.size());
}

void Component_UGUI_ModalFlyByItemOffers::OnPurchaseClicked(int index) {
    FlyByShopItemsOffer& offer = ItemsOfferOf(m_definition);
    if (!offer.IsActive()) return Hide(); // it has flown away
    if (!offer.Purchase(std::size_t(index))) return;
    // Comes before the bounce, because the bubble may be hidden until the first purchase and must
    // first count the new thing.
    RenderItems();
    if (PurchaseBubbleView) PurchaseBubbleView->Bounce();
    // Closes by itself once nothing is left to buy.
    if (offer.IsSoldOut()) Hide();
}
void Component_UGUI_ModalFlyByItemOffers::OnInfoClicked(int index) {
    const auto& items = ItemsOfferOf(m_definition).Offers();
    // The cast turns a negative index into a huge one, so this one comparison rejects both ends:
    // -1 fails like an index past the last item.
    if (std::size_t(index) < items.size()) ShowThingInfo(*items[std::size_t(index)].OfferItem);
}
void Component_UGUI_ModalFlyByItemOffers::OnBubbleTapped() {
    UIUtils::SafeSetActive(BubbleTooltip.Get(), !BubbleTooltip->IsActive());
}
void Component_UGUI_ModalFlyByItemOffers::OnClosed() {
    ItemsOfferOf(m_definition).SendFunnelEvent("close");
    // Called at closing and not at each purchase; until then the bought things show in the
    // dialog's own bubble.
    FlyByShopItemsOffer::BubbleRewards();
}

// --- A pack ---

static FlyByShopIAPOffer& IAPOfferOf(const ModalDialogDefinitionPtr& definition) {
    return static_cast<const FlyByIAPOfferDefinition&>(*definition).Offer;
}

void Component_UGUI_ModalFlyByIAPOffer::Fill(const FlyByIAPOfferDefinition& definition) {
    const PremiumCurrencyPackDefinition* pack = definition.Offer.OfferedPack();
    if (!pack) return Refuse();
    const auto gems = std::make_shared<ShopV2_PremiumCurrencyItemData>(*pack);
    if (Gems) Gems->SetData(gems);
    // The label and the button both go by the same item data, so a sold out pack shows no price
    // and cannot be tapped.
    UIUtils::SafeSetText(PriceLabel,
                         gems->IsSoldOut() ? Localization::Translate("Shop/SoldOut") : pack->LocalizedCost);
    UIUtils::SafeSetInteractable(BuyButton, !gems->IsSoldOut());
    // One card for each kind of thing in the bundle, with its amount. If no card could be created,
    // that thing is passed over.
    for (const auto& [id, count] : pack->BundleItems)
        if (const engine::Object* card = engine::Template::Create("NGUI_CRM_Offer_Menu_Item", BonusObjects))
            card->Get<Component_NGUI_CRMOfferMenu_Item>()->SetInfo({.ItemId = id, .Amount = count}, false);
    TellOpened(definition.Offer);
}

void Component_UGUI_ModalFlyByIAPOffer::OnPurchaseClicked() {
    // The dialog closes before the purchase starts and whatever comes of it, unlike the set
    // dialog, which stays open on failure. The definition is still read after Hide, so it has to
    // outlive that call.
    Hide();
    IAPOfferOf(m_definition).Purchase();
}
void Component_UGUI_ModalFlyByIAPOffer::OnClosed() {
    IAPOfferOf(m_definition).SendFunnelEvent("close");
}

} // namespace game
