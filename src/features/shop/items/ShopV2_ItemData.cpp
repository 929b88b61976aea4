/*
 * Turns catalogue entries, Zazo's slots and packs of gems into shelf items. Each constructor
 * copies what stays fixed, then calls RefreshDynamicProperties, which works out what can change,
 * such as stock and visibility, and can run again at any time. In a purchase CountPurchase runs
 * inside the saving step and changes counters that later refreshes read; OnBought runs after it
 * and reports. Zazo's items go their own way: they take neither seasonal offers nor star locks but
 * follow TimedShopManager.
 */
#include "features/shop/items/ShopV2_ItemData.h"

#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HCConsts.h"
#include "data/currencies/PermaCostIncManager.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/pass/DailyPass.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "save/records/shop/SaveData_TimedShopEntry.h"

#include <algorithm>

namespace game {

using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

// --- Eggs, treasure, the boutique ---

ShopV2_ShopItemData::ShopV2_ShopItemData(const ShopMenu_ItemDefinition& entry, bool isFromBoutique)
    : m_entry(entry), m_isFromBoutique(isFromBoutique) {
    SaveId = entry.SaveID;
    HasSeen = ShopV2Manager::HasSeenItem(SaveId);
    Kind = entry.ObjectDef;
    IconScale = entry.IconScaleFactor;
    SortOrder = ShopV2Manager::OrderOf(entry.order, entry.orderV2, false);
    BaseCost = entry.BaseCost;
    CostCurrency = entry.CurrencyType;
    // This comes last because it reads Kind and SaveId. Inside a constructor the call reaches this
    // class's own version, never one of a subclass.
    RefreshDynamicProperties();
}

void ShopV2_ShopItemData::RefreshDynamicProperties() {
    RefreshCommon(Tab::Treasure, SeasonalOffersManager::GetActiveSeasonalOffer(m_entry.Tags));
    // What the boutique has needs 0 stars, which RefreshLock turns into Unlocked at once.
    RefreshLock(m_isFromBoutique ? 0 : m_entry.StarsToUnlock);
    // A seasonal entry shows only while its offer runs; any other needs just CanShowInShop.
    Visible = m_entry.CanShowInShop() && (Offer || !SeasonalOffersManager::IsSeasonalOffer(m_entry.Tags));
    Cost = m_entry.GetCurrentCost();
    // With a limit of 3 and 1 bought, 2 remain. The max matters because a negative number would
    // mean no limit at all, so 4 bought of 3 must give 0.
    Remaining = m_entry.Limit > 0
                    ? std::max(0, m_entry.Limit - ShopSaveManager::TimesPurchased(Kind->PrefabName))
                    : -1;
}

bool ShopV2_ShopItemData::IsNamed(const std::string& id) const {
    return BaseShopItemData::IsNamed(id) || std::ranges::find(m_entry.Tags, id) != m_entry.Tags.end();
}
const char* ShopV2_ShopItemData::WhyDearer() const {
    return m_entry.PermaCostIncrement > 0 ? "Shop/Dearer" : nullptr;
}
std::string ShopV2_ShopItemData::StoreType() const {
    return m_isFromBoutique              ? HCConsts::STORE_TYPE__BOUTIQUE
           : m_entry.ShowInShopMenu_Eggs ? "egg_shop"
                                         : HCConsts::STORE_TYPE__SHOP;
}
EnumEconSpendType ShopV2_ShopItemData::SpendType() const {
    return m_isFromBoutique ? EnumEconSpendType::BUY_ITEM_BOUTIQUE : BaseShopItemData::SpendType();
}

void ShopV2_ShopItemData::CountPurchase() {
    // The base counts the offer. The limit and the lasting price rise are added only for entries
    // that use them, and in the same step as the payment.
    BaseShopItemData::CountPurchase();
    if (m_entry.Limit > 0) ShopSaveManager::CountLimitedPurchase(Kind->PrefabName);
    if (m_entry.PermaCostIncrement > 0)
        PermaCostIncManager::ItemPurchasedWithIncrementTag(m_entry.PermaIncrementTag,
                                                           m_entry.PermaCostIncrement);
}

// --- Buildings ---

ShopV2_BuildingItemData::ShopV2_BuildingItemData(const BuildMenu_ItemDefinition& entry) : m_entry(entry) {
    SaveId = entry.SaveID;
    HasSeen = ShopV2Manager::HasSeenItem(SaveId);
    Kind = entry.ObjectDef;
    SortOrder = ShopV2Manager::OrderOf(entry.order, entry.orderV2, true);
    CostCurrency = entry.CurrencyType;
    RefreshDynamicProperties();
}

const char* ShopV2_BuildingItemData::WhyDearer() const {
    return m_entry.CostIncrement > 0 ? "Shop/DearerInCamp" : nullptr;
}
void ShopV2_BuildingItemData::RefreshDynamicProperties() {
    RefreshCommon(Tab::Build, SeasonalOffersManager::GetActiveSeasonalOffer(SaveId));
    RefreshLock(m_entry.StarsToUnlock);
    // An ordinary building is always visible, a seasonal one only in a home area while its offer
    // runs.
    Visible = !SeasonalOffersManager::IsSeasonalOffer(SaveId) || (Offer && Game::InAHomeArea());
    // The price is worked out anew from the entry's BaseCost, so increments don't pile up from one
    // refresh to the next.
    Cost = m_entry.BaseCost + CategoryIncrement(m_entry.CostIncrementCategory, m_entry.CostIncrement);
}

// --- Zazo ---

ShopV2_TimedItemData::ShopV2_TimedItemData(const TimedShopManager::Slot& slot) : m_tier(slot.tier) {
    SaveId = slot.definition->TimedShopId;
    Kind = slot.object;
    SortOrder = int(m_tier);
    CostCurrency = slot.definition->CurrencyType;
    HasSeen = ShopSaveManager::WasTimedShopSeen();
    RefreshDynamicProperties();
}

void ShopV2_TimedItemData::RefreshDynamicProperties() {
    // Starts as sold out: if Zazo's stock has changed and no slot matches both tier and id, the
    // item can't be bought, though Cost keeps its last value.
    Remaining = 0;
    for (const TimedShopManager::Slot& slot : TimedShopManager::Slots())
        if (slot.tier == m_tier && slot.definition->TimedShopId == SaveId) {
            Cost = slot.GetCurrentCost();
            Remaining = std::max(0, slot.saved->m_saleLimit - slot.saved->m_timesPurchased);
        }
    // Paid slots stop here and stay Unlocked. The mystery slot goes on to its lock, where being
    // revealed is tested before being ready to reveal.
    if (!IsMysterySlot()) return;
    SoldOfThree = TimedShopManager::CountSoldOut();
    State = TimedShopManager::IsMysteryItemRevealed()   ? ItemState::Unlocked
            : TimedShopManager::IsMysteryItemUnlocked() ? ItemState::TapToUnlock
                                                        : ItemState::Locked;
}

bool ShopV2_TimedItemData::ShouldBadge() const {
    return IsMysterySlot() ? State == ItemState::TapToUnlock : !HasSeen;
}
void ShopV2_TimedItemData::Unlock() {
    TimedShopManager::RevealMysteryItem();
    ShopEvents::SendZazoShopEvent(ZazoShopType::RevealFreeItem);
}

void ShopV2_TimedItemData::CountPurchase() {
    // Taken before the count goes up, so that statistics get the stock as it was before this
    // purchase.
    m_whatZazoHad = ShopEvents::WhatZazoHas();
    auto& slots = ShopSaveManager::SmartTimedShopEntries();
    // The tier's number is the index into the saved entries; if the list is too short for it,
    // nothing is counted.
    if (slots.size() > std::size_t(m_tier)) ++slots[std::size_t(m_tier)].m_timesPurchased;
}
void ShopV2_TimedItemData::OnBought() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::TimedShopItemPurchased);
    ShopEvents::SendZazoShopEvent(IsMysterySlot() ? ZazoShopType::FreeReward : ZazoShopType::Purchase,
                                  m_whatZazoHad, this);
    // The purchase is already counted here, so the one that completes a set reports itself first
    // and then the completion.
    if (IsMysterySlot() && TimedShopManager::HasPurchasedAll())
        ShopEvents::SendZazoShopEvent(ZazoShopType::CompleteAllItems, m_whatZazoHad);
    if (!IsMysterySlot() && TimedShopManager::IsMysteryItemUnlocked())
        ShopEvents::SendZazoShopEvent(ZazoShopType::CompletePaidItems, m_whatZazoHad);
}

// --- Gems ---

ShopV2_PremiumCurrencyItemData::ShopV2_PremiumCurrencyItemData(const PremiumCurrencyPackDefinition& pack)
    : m_pack(&pack) {
    SaveId = pack.SaveID;
    HasSeen = ShopV2Manager::HasSeenItem(SaveId);
    RefreshDynamicProperties();
}

bool ShopV2_PremiumCurrencyItemData::IsItemVisible(const PremiumCurrencyPackDefinition& pack) {
    // A seasonal pack goes by its running offer alone and ignores IsOffered.
    const bool isOffered = pack.IsSeasonalOffer()
                               ? SeasonalOffersManager::GetActiveSeasonalOffer(pack.Tags) != nullptr
                               : pack.IsOffered;
    if (!isOffered || !pack.IsCurrencyPack) return false;
    if (pack.LimitToOne && ShopSaveManager::HardCoinEverPurchased(pack)) return false;
    return !pack.IsSubscription() || DailyPass::CanBeBought();
}

void ShopV2_PremiumCurrencyItemData::RefreshDynamicProperties() {
    RefreshCommon(Tab::Gems, SeasonalOffersManager::GetActiveSeasonalOffer(m_pack->Tags));
    Visible = IsItemVisible(*m_pack);
    // The bool becomes 1 or 0: one left, or sold out. Packs of neither sort have no limit.
    Remaining = m_pack->LimitToOne         ? !ShopSaveManager::HardCoinEverPurchased(*m_pack)
                : m_pack->IsSubscription() ? DailyPass::CanBeBought()
                                           : -1;
}
bool ShopV2_PremiumCurrencyItemData::IsNamed(const std::string& id) const {
    // Kind is null for packs, so the base test by kind could never match.
    return std::ranges::find(m_pack->Tags, id) != m_pack->Tags.end();
}

} // namespace game
