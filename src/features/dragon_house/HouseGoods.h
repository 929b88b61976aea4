/*
 * Describes the items of the house's menu to the shared shop code: daily deals, surprises, shop
 * goods and the player's own things. HouseItemData holds what they have in common, namely the
 * basket, the message about missing money and the lock showing mood. Each final class adds its
 * store type and overrides only the steps where it differs. Values that may change while the menu
 * is open are updated by RefreshDynamicProperties, which is empty where the data stays fixed.
 */
#pragma once

#include "config/HCConsts.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseDailyDeals.h"
#include "features/shop/items/BaseShopItemData.h"

namespace game {

// What lies on the shelves of the house's menu. Whatever is bought comes into its basket.
class HouseItemData : public BaseShopItemData {
public:
    void PutIntoBasket(const std::string& levelId) const override;
    void SayWhatIsMissing() const override;
    std::string LockText() const override;
    const char* LockIcon() const override { return "icon_mood"; }
};

// Holds the tier and SaveId of a deal, not the deal itself, and looks it up when needed. When the
// deals change, an old object finds nothing and shows none remaining.
class DragonHouseMenu_DailyDealsItemData final : public HouseItemData {
public:
    explicit DragonHouseMenu_DailyDealsItemData(const DragonHouseDailyDeals::Deal& deal);

    void RefreshDynamicProperties() override;
    bool ShouldBadge() const override;
    void Unlock() override;
    std::string StoreType() const override { return HCConsts::STORE_TYPE__DRAGONHOUSE_DAILYDEALS; }
    EnumEconSpendType SpendType() const override { return EnumEconSpendType::BUY_ITEM_DH_DAILYDEALS; }
    void CountPurchase() override;
    void OnBought() override;

private:
    std::optional<DragonHouseDailyDeals::Deal> Deal() const; // none once there are new ones

    // Part of the key that Deal() searches by, so it stays fixed for the object's lifetime.
    const DragonHouseDailyDeals::Tier m_tier;
};

// A surprise.
class DragonHouseMenu_GachaItemData final : public HouseItemData {
public:
    explicit DragonHouseMenu_GachaItemData(const DragonHouseGachaTierR0& tier);

    // A copy of the tier, so prizes and odds can be read without the config entry it came from.
    const DragonHouseGachaTierR0 GachaDefinition;
    std::vector<const MatchObjectDefinition*> BestPrizes() const; // four at most

    void RefreshDynamicProperties() override {}
    bool ShouldBadge() const override { return false; }
    std::string StoreType() const override { return HCConsts::STORE_TYPE__DRAGONHOUSE_GACHA; }
    EnumEconSpendType SpendType() const override { return EnumEconSpendType::BUY_ITEM_DH_GACHA; }
    void OnBought() override;

    // Shared by all surprises; OnBought appends the prefab name of the box, so buying the same one
    // twice lists it twice.
    static inline std::vector<std::string> BoughtBoxes; // since the menu was opened
};

// Price, order and seen flag are taken once in the constructor, so a change in the save shows only
// in a newly made object.
class DragonHouseMenu_ShopItemData final : public HouseItemData {
public:
    explicit DragonHouseMenu_ShopItemData(const DragonHouseDustPremiumShopEntryR0& entry);

    void RefreshDynamicProperties() override {}
    std::string StoreType() const override { return HCConsts::STORE_TYPE__DRAGONHOUSE_SHOP; }
};

// Something on the player's own shelves.
class DragonHouseMenu_InventoryItemData final : public HouseItemData {
public:
    explicit DragonHouseMenu_InventoryItemData(const MatchObjectDefinition& kind);

    // Copied from the save by RefreshDynamicProperties, so it can be out of date until the next
    // call.
    int AmountInInventory = 0;

    void RefreshDynamicProperties() override;
    // The last one being used up removes the badge, even if the thing was not seen.
    bool ShouldBadge() const override { return AmountInInventory > 0 && !HasSeen; }
    std::string StoreType() const override { return HCConsts::STORE_TYPE__DRAGONHOUSE_INVENTORY; }
};

} // namespace game
