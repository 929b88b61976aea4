/*
 * Sells several items from one orb offer and keeps what was bought in the player's record until
 * BubbleRewards delivers it. Purchase pays and records in one step, then reports, marks the item
 * as sold and raises events; the last sale ends the offer. The sold marks live in m_offers,
 * whereas the bought items and the gift counters live in the save data, so a purchase outlasts the
 * offer it came from.
 */
#include "features/flyby/FlyByShopItemsOffer.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "framework/events/SystemEventManager.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"

#include <algorithm>

namespace game {

using ItemsOffer = FlyByShopItemsOffer;

ItemsOffer& ItemsOffer::Instance() {
    static ItemsOffer s_offer;
    return s_offer;
}
int ItemsOffer::Item::Cost() const {
    return IsFree ? 0 : OfferItem->FlyBy_ItemOffer_GemCost();
}
bool ItemsOffer::IsSoldOut() const {
    // This is also true for an empty list, as before the first offer.
    return std::ranges::all_of(m_offers, &Item::Purchased);
}
std::vector<std::string> ItemsOffer::ThingsInside() const {
    std::vector<std::string> things;
    for (const Item& item : m_offers) things.push_back(item.OfferItem->PrefabName);
    return things;
}

bool ItemsOffer::Purchase(std::size_t index) {
    if (!IsActive() || index >= m_offers.size() || m_offers[index].Purchased) return false;
    Item& item = m_offers[index];
    // The cost is taken once, so that the gem check, the payment and the statistics agree on the
    // amount.
    const Price price{CurrencyID::Premium, item.Cost(), EnumEconSpendType::FLY_BY_SHOP_ITEM_OFFER,
                      item.OfferItem};
    if (!Currencies::EnsureGems(price.amount)) return false;
    // Must be worked out before this item is marked as purchased. It makes the counter below count
    // offers in which something was paid for, not items: two paid items from one offer add 1.
    const bool isFirstPaid = !item.IsFree && std::ranges::none_of(m_offers, [](const Item& other) {
        return other.Purchased && !other.IsFree;
    });
    // Payment, the stored item and the gift counters belong together. If the payment fails, the
    // lambda returns before it records anything.
    const bool isBought = VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        Saved().PurchaseBubble._items.push_back({item.OfferItem->PrefabName, false});
        if (item.IsFree) {
            Saved().HasUsedFirstFree = true;
            Saved().PurchasesSinceLastFree = 0;
        } else if (isFirstPaid) {
            ++Saved().PurchasesSinceLastFree;
        }
        return true;
    });
    if (!isBought) return false;
    // Described before End, because the content is listed only while the offer is active.
    EventFields bought = DescribeForStats();
    bought.Set("item_id", item.OfferItem->PrefabName);
    bought.Set("price", item.IsFree ? "free" : std::to_string(price.amount));
    SendFunnelEvent("success", bought);
    item.Purchased = true;
    AudioManager::Play(SoundClipId::SFX_BuyFromShop);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnFlyByShopItemPurchased, int(index));
    if (!IsSoldOut()) return true;
    // Raised before End, so listeners still find the offer active with all its items sold.
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnFlyByShopAllItemsPurchased);
    End();
    return true;
}

// What the game no longer knows stays: another version may know it again.
void ItemsOffer::BubbleRewards() {
    const CameraManager* camera = CameraManager::Instance();
    if (!camera) return; // the window went with its place: it comes down at the next visit
    Goods goods{.source = ItemSource::Custom(ItemSource::CustomSourceFlyByShopItemOffer),
                .bubbleLabel = "Dialogs/FlyByItemsOffer_OrbLabel",
                .bubbleSource = LootOrbSource::FlyByShops,
                .from = camera->Position2D()};
    std::vector<SaveData_BoughtItem> unknown;
    for (const SaveData_BoughtItem& item : Bought())
        if (MatchObjectDefinition::Find(item.ItemId))
            goods.objects.push_back(item.ItemId);
        else
            unknown.push_back(item);
    if (goods.objects.empty()) return;
    // The record is cut down to the unknown items inside the giving step, so items leave it as
    // they are handed over. With A, B and an unknown X bought, A and B come down and X remains.
    const bool isGiven = goods.Give([&] {
        Saved().PurchaseBubble._items = unknown;
        return true;
    });
    if (isGiven) AudioManager::Play(SoundClipId::SFX_ShortCelebration_1);
}

FlyByShopBaseOffer::EventFields ItemsOffer::DescribeForStats() const {
    EventFields fields = FlyByShopOrbOffer::DescribeForStats();
    if (!IsActive()) return fields;
    std::string content;
    // Builds a text such as "{a:5,b:0}", where a gift shows a cost of 0.
    for (const Item& item : m_offers)
        content +=
            (content.empty() ? "{" : ",") + item.OfferItem->PrefabName + ":" + std::to_string(item.Cost());
    fields.Set("content", content + "}");
    return fields;
}

} // namespace game
