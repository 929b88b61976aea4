/*
 * Fills the shop's item data from the house's config and save, and carries out what is special
 * about buying here. Constructors copy the fixed values, while RefreshDynamicProperties reads
 * again what can change, such as a deal's price and state or an owned amount. CountPurchase writes
 * a deal's purchase to the save, and the OnBought methods announce it with events, analytics or
 * sound. Bought things land in the basket through PutIntoBasket.
 */
#include "features/dragon_house/HouseGoods.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/EconomyEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseStorage.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

using Deals = DragonHouseDailyDeals;
using Event = VGAnalyticsHelper::DragonHouseShopEventType;

// The level id is ignored, since the house has a single basket for whatever is bought.
void HouseItemData::PutIntoBasket(const std::string&) const {
    HouseStorage::AddItemToBasket(*Kind);
}
// Premium keeps the shop's usual answer; for other currencies the message about dust is shown.
void HouseItemData::SayWhatIsMissing() const {
    if (CostCurrency == CurrencyID::Premium) return BaseShopItemData::SayWhatIsMissing();
    PopupFactory::ShowMessage("Script/DH_Shop_Dust_Header", "Dialogs/DH_Shop_Dust_Body");
}
// Shows progress towards the threshold: with 120 mood points and 200 needed it reads "120 / 200".
std::string HouseItemData::LockText() const {
    return std::to_string(DragonHouseManager::ActiveMoodPoints()) + " / " + std::to_string(StarsToUnlock);
}

// --- Deals ---

DragonHouseMenu_DailyDealsItemData::DragonHouseMenu_DailyDealsItemData(const Deals::Deal& deal)
    : m_tier(deal.tier) {
    // SaveId must be set before RefreshDynamicProperties, because Deal() finds the deal by tier
    // and SaveId together.
    SaveId = deal.entry->TimedShopId;
    Kind = deal.object;
    SortOrder = int(m_tier);
    CostCurrency = deal.entry->Currency;
    HasSeen = DragonHouseManager::SaveData.SeenDailyDeals;
    RefreshDynamicProperties();
}

// Looks the deal up afresh on each call instead of keeping pointers to it. Once the deals have
// changed, the id no longer matches and the result is empty.
std::optional<Deals::Deal> DragonHouseMenu_DailyDealsItemData::Deal() const {
    for (const Deals::Deal& deal : Deals::All())
        if (deal.tier == m_tier && deal.entry->TimedShopId == SaveId) return deal;
    return {};
}

void DragonHouseMenu_DailyDealsItemData::RefreshDynamicProperties() {
    const auto deal = Deal();
    // Never below zero: a limit of 3 with 1 bought leaves 2. A deal that is gone counts as sold
    // out, while its other values stay as they were.
    Remaining = deal ? std::max(0, deal->saved->m_saleLimit - deal->saved->m_timesPurchased) : 0;
    if (!deal) return;
    Cost = deal->Cost();
    if (m_tier == Deals::Tier::Mystery) SoldOfThree = Deals::CountSoldOut();
    StarsToUnlock = Deals::GetMoodPointsUnlockThreshold(m_tier);
    // The order matters. A revealed deal stays Unlocked whatever the mood is now; only an
    // unrevealed one is checked against its threshold.
    State = deal->IsRevealed()              ? ItemState::Unlocked
            : Deals::IsItemUnlocked(m_tier) ? ItemState::TapToUnlock
                                            : ItemState::Locked;
}
// A deal ready to be revealed gets a badge even if seen. The Mystery tier gets none merely for
// being new.
bool DragonHouseMenu_DailyDealsItemData::ShouldBadge() const {
    return State == ItemState::TapToUnlock || (m_tier != Deals::Tier::Mystery && !HasSeen);
}

void DragonHouseMenu_DailyDealsItemData::Unlock() {
    if (auto deal = Deal()) deal->Reveal();
    // Brings State up to date with the reveal, so that ShouldBadge no longer sees TapToUnlock.
    RefreshDynamicProperties();
    VGAnalyticsHelper::SendDragonHouseDailyDealsEvent(m_tier == Deals::Tier::Mystery ? Event::RevealFreeItem
                                                                                     : Event::RevealPaidItem);
}
void DragonHouseMenu_DailyDealsItemData::CountPurchase() {
    // Deal() returns a copy, but its saved pointer leads to the save record, so the count is kept.
    if (const auto deal = Deal()) ++deal->saved->m_timesPurchased;
}
// The completion checks read the purchase counts, so CountPurchase has to run before this for the
// current purchase to be included.
void DragonHouseMenu_DailyDealsItemData::OnBought() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonHouseDailyDealsItemPurchased, Kind);
    const bool isGift = m_tier == Deals::Tier::Mystery;
    VGAnalyticsHelper::SendDragonHouseDailyDealsEvent(
        isGift ? Event::FreeReward : Event::Purchase,
        VGAnalyticsHelper::DragonHouseShopItem{Kind->PrefabName, Cost, 0,
                                               VGAnalyticsHelper::NameOf(CostCurrency)});
    if (isGift && Deals::HasPurchasedAll())
        VGAnalyticsHelper::SendDragonHouseDailyDealsEvent(Event::CompleteAllItems);
    if (!isGift && Deals::CountSoldOut() == 3)
        VGAnalyticsHelper::SendDragonHouseDailyDealsEvent(Event::CompletePaidItems);
}

// --- Surprises ---

DragonHouseMenu_GachaItemData::DragonHouseMenu_GachaItemData(const DragonHouseGachaTierR0& tier)
    : GachaDefinition(tier) {
    SaveId = tier.PrefabName;
    Kind = MatchObjectDefinition::Find(tier.PrefabName);
    CostCurrency = tier.Currency;
    Cost = tier.Cost;
}

std::vector<const MatchObjectDefinition*> DragonHouseMenu_GachaItemData::BestPrizes() const {
    std::vector<DragonHouseGachaEntryR0> entries = GachaDefinition.Items;
    // Sorts a copy by falling OWeight; equal ones keep their config order. Weights 5, 20, 5, 10, 1
    // give 20, 10 and the two fives in order, and the 1 is dropped.
    std::ranges::stable_sort(entries, std::ranges::greater(), &DragonHouseGachaEntryR0::OWeight);
    std::vector<const MatchObjectDefinition*> prizes;
    for (const auto& entry : entries)
        if (prizes.size() < 4) prizes.push_back(MatchObjectDefinition::Find(entry.RewardId));
    return prizes;
}
void DragonHouseMenu_GachaItemData::OnBought() {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DragonHouseGachaBought, Kind);
    BoughtBoxes.push_back(Kind->PrefabName);
    AudioManager::Play(SoundClipId::SFX_Moon_GachaHit);
}

// --- The shop ---

DragonHouseMenu_ShopItemData::DragonHouseMenu_ShopItemData(const DragonHouseDustPremiumShopEntryR0& entry) {
    SaveId = entry.SaveId;
    Kind = MatchObjectDefinition::Find(entry.Prefab);
    SortOrder = entry.Order;
    CostCurrency = entry.Currency;
    Cost = entry.Cost;
    // Read just once, so marking the item as seen later doesn't alter this object.
    HasSeen = DragonHouseManager::SaveData.PlayerSeenShopItems.Contains(SaveId);
}

// --- The player's shelves ---

DragonHouseMenu_InventoryItemData::DragonHouseMenu_InventoryItemData(const MatchObjectDefinition& kind) {
    SaveId = kind.PrefabName;
    // Keeps the address, so the definition must outlive this object.
    Kind = &kind;
    // The save lists what has not been seen, hence the negation: a thing missing from the list
    // counts as seen.
    HasSeen = !DragonHouseManager::SaveData.PlayerNotSeenInventoryItems.Contains(SaveId);
    RefreshDynamicProperties();
}
void DragonHouseMenu_InventoryItemData::RefreshDynamicProperties() {
    AmountInInventory = DragonHouseManager::SaveData.InventoryData.GetItemAmount(*Kind);
}

} // namespace game
