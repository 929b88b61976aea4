/*
 * Four kinds of shelf item, each bound to one source and answering the questions of
 * BaseShopItemData in its own way. TryPurchase works through the base alone; what differs is where
 * price and stock come from and how a purchase is counted. Three of them keep a reference or
 * pointer to a definition they don't own, which must outlive the item; Zazo's item keeps only its
 * tier and looks its slot up again.
 */
#pragma once

#include "config/HCConsts.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/items/BaseShopItemData.h"

namespace game {

struct BuildMenu_ItemDefinition;
struct PremiumCurrencyPackDefinition;
struct ShopMenu_ItemDefinition;

// Eggs, treasure, and what the boutique has.
class ShopV2_ShopItemData : public BaseShopItemData {
public:
    explicit ShopV2_ShopItemData(const ShopMenu_ItemDefinition& entry, bool isFromBoutique = false);

    void RefreshDynamicProperties() override;
    // A hidden item can still be unseen or have a new offer, and would otherwise light a badge for
    // something that isn't on the shelf.
    bool ShouldBadge() const override { return Visible && BaseShopItemData::ShouldBadge(); }
    bool IsNamed(const std::string& id) const override;
    const char* WhyDearer() const override;
    std::string StoreType() const override;
    EnumEconSpendType SpendType() const override;
    void CountPurchase() override;

private:
    const ShopMenu_ItemDefinition& m_entry;
    // Waives the star lock and switches the names under which a sale is counted.
    const bool m_isFromBoutique;
};

class ShopV2_BuildingItemData : public BaseShopItemData {
public:
    explicit ShopV2_BuildingItemData(const BuildMenu_ItemDefinition& entry);

    void RefreshDynamicProperties() override;
    std::string StoreType() const override { return HCConsts::STORE_TYPE__BUILD; }
    // Makes TryPurchase check for room on the board, and marks the thing as a construction in the
    // basket.
    bool IsConstruction() const override { return true; }
    const char* WhyDearer() const override;

private:
    const BuildMenu_ItemDefinition& m_entry;
};

// What Zazo has.
class ShopV2_TimedItemData : public BaseShopItemData {
public:
    explicit ShopV2_TimedItemData(const TimedShopManager::Slot& slot);

    bool IsMysterySlot() const { return m_tier == TimedShopManager::PriceTier::Mystery; }

    void RefreshDynamicProperties() override;
    bool ShouldBadge() const override;
    void Unlock() override;
    std::string StoreType() const override { return HCConsts::STORE_TYPE__ZAZO; }
    EnumEconSpendType SpendType() const override { return EnumEconSpendType::BUY_ITEM_ZAZO; }
    void CountPurchase() override;
    void OnBought() override;

private:
    const TimedShopManager::PriceTier m_tier;
    std::string m_whatZazoHad; // before this was bought, for statistics
};

// Gems for real money.
class ShopV2_PremiumCurrencyItemData : public BaseShopItemData {
public:
    explicit ShopV2_PremiumCurrencyItemData(const PremiumCurrencyPackDefinition& pack);

    const PremiumCurrencyPackDefinition& Pack() const { return *m_pack; }
    // Static, so a pack can be tested before an item is made for it.
    static bool IsItemVisible(const PremiumCurrencyPackDefinition& pack);

    void RefreshDynamicProperties() override;
    bool ShouldBadge() const override { return Visible && BaseShopItemData::ShouldBadge(); }
    bool IsNamed(const std::string& id) const override;
    std::string StoreType() const override { return HCConsts::STORE_TYPE__IAP; }

private:
    const PremiumCurrencyPackDefinition* m_pack;
};

} // namespace game
