/*
 * Draws a gem pack as a card in the shop's list and starts its purchase. Render reads everything
 * from the item data the list has given the view, and the taps read that data again instead of
 * keeping a pack of their own. A tap ends in one of three ways: a failure event, the question of
 * the daily pass, or a purchase through Billing.
 */
#include "features/shop/window/ShopV2_GemItemView.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "features/shop/items/ShopV2_ItemData.h"
#include "features/shop/items/ThingInfo.h"
#include "features/shop/pass/DailyPass.h"
#include "features/shop/window/ShopV2_ItemInfoView.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(ShopV2_GemItemView)

static std::string GemText(const char* term) {
    return Localization::Translate(term);
}

void ShopV2_GemItemView::Render() {
    const auto* item = DataAs<ShopV2_PremiumCurrencyItemData>();
    // With data of another kind the card is left as it was.
    if (!item) return;
    const PremiumCurrencyPackDefinition& pack = item->Pack();
    Owner()->SetName(pack.SaveID);
    const std::string amount = Localization::Number(pack.NumberOfGems);
    UIUtils::SafeSetSprite(Icon, pack.IconPrefab);
    UIUtils::SafeSetText(Name, GemText(pack.SizzleTextLocKey.c_str()));
    UIUtils::SafeSetText(PriceLabel, pack.LocalizedCost);
    // A subscription puts its amount into a translated sentence; other packs show it with a plus,
    // such as +500.
    UIUtils::SafeSetText(GemAmountLabel,
                         pack.IsSubscription()
                             ? FormatText(GemText("Dialogs/ShopV2_SubscriptionPayout_Label"), amount)
                             : "+" + amount);
    UIUtils::SafeSetActive(Description, pack.IsSubscription());
    UIUtils::SafeSetText(Description, FormatText("{0} {1}", pack.SubscriptionDays, GemText("Script/Days")));
    UIUtils::SafeSetActive(ValueMultiplierBadgeContainer.Get(), !pack.ValueStampText.empty());
    if (ValueMultiplierBadgeContainer)
        UIUtils::SafeSetText(ValueMultiplierBadgeContainer->GetInChildren<Label>(true),
                             FormatText(GemText("Script/ValueMultiple"), pack.ValueStampText));
    UIUtils::SafeSetState(Line, item->IsSoldOut() ? "SoldOut" : "Money");
    // A pack sold once and a pack on offer share this badge, and the text below tells them apart:
    // an offer has its own words, otherwise one is left. Once sold out, neither shows it.
    UIUtils::SafeSetActive(ItemRemainingBadge.Get(), (pack.LimitToOne || item->Offer) && !item->IsSoldOut());
    UIUtils::SafeSetText(ItemCount, item->Offer
                                        ? GemText("Dialogs/Seasonal_Offers_IAP_Badge")
                                        : FormatText(GemText("Script/Smart_Timed_Shop_Quantity_Left"), 1));
    ShowOfferTime(OfferTime, item->Offer ? &*item->Offer : nullptr);
    // Runs over the slots and not over the things, so that slots without a thing are switched off
    // when the card gets a smaller pack. Things beyond the last slot aren't drawn.
    for (std::size_t slot = 0; slot < BonusObjects.size(); ++slot) ShowBonus(slot);
}

void ShopV2_GemItemView::ShowBonus(std::size_t slot) {
    Object* view = BonusObjects[slot];
    const auto& things = DataAs<ShopV2_PremiumCurrencyItemData>()->Pack().BundleItems;
    UIUtils::SafeSetActive(view, slot < things.size());
    // The slot may be unset in the layout, or the pack may have fewer things than there are slots.
    if (!view || slot >= things.size()) return;
    if (auto* icon = view->GetInChildren<Component_UGUI_DrawnObjectIcon>(true))
        icon->CreateLayeredObject(things[slot].ItemID, true);
    const int count = things[slot].Count;
    // Three of a thing read x3; a single one has no number.
    UIUtils::SafeSetText(view->GetInChildren<Label>(true), count > 1 ? "x" + std::to_string(count) : "");
}

// A sold-out pack does nothing at all, not even for the statistics.
void ShopV2_GemItemView::BT_Tap() {
    const auto* item = DataAs<ShopV2_PremiumCurrencyItemData>();
    if (!item || item->IsSoldOut()) return;
    const PremiumCurrencyPackDefinition& pack = item->Pack();
    // Readiness is asked first, so if both hinder the purchase, not_ready_item is what gets
    // reported.
    const char* obstacle = !Billing::Ready()                  ? "not_ready_item"
                           : Billing::TransactionInProgress() ? "transaction_inprogress"
                                                              : nullptr;
    // Only the failure is reported here; no click is counted and no purchase begins.
    if (obstacle)
        return PurchaseEvents::SendStoreFunnelIAPEvent(HCConsts::STORE_TYPE__IAP,
                                                       HCConsts::STORE_FUNNEL_EVENT_TYPE__FAIL, &pack, {},
                                                       obstacle, item->Location);
    // Of a click the statistics expect the place where those of purchases have their transaction.
    PurchaseEvents::SendStoreFunnelIAPEvent(
        HCConsts::STORE_TYPE__IAP, HCConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED, &pack, item->Location);
    // The click has been reported by now, so it counts even if the player then declines or the
    // purchase fails.
    if (pack.IsSubscription())
        DailyPass::AskToBuy(pack);
    else
        Billing::TryMakePurchase(pack);
}

// Called with the slot's number, counted from 0 as in BonusObjects, which is also the thing's
// index in the pack.
void ShopV2_GemItemView::BT_BonusItem(int slot) {
    const auto* item = DataAs<ShopV2_PremiumCurrencyItemData>();
    if (!item || slot >= int(item->Pack().BundleItems.size())) return;
    const MatchObjectDefinition* kind =
        MatchObjectDefinition::Find(item->Pack().BundleItems[std::size_t(slot)].ItemID);
    if (!kind) return;
    // No item is passed, because the thing comes only with its pack, and so the info view hides
    // its buy button. Where the popup has no such view, the general info is shown instead.
    if (!ShopV2_ItemInfoView::ShowIn(*this, *kind, nullptr)) ShowThingInfo(*kind);
}

} // namespace game
