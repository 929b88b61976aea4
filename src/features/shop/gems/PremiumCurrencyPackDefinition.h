#pragma once

#include "board/objects/kinds/ItemSource.h"
#include "platform/store/Store.h"

#include <deque>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ExcelRowData;

// What is sold for real money: one row of the catalogue.
struct PremiumCurrencyPackDefinition {
    explicit PremiumCurrencyPackDefinition(const ExcelRowData& row);

    std::string SaveID;
    std::string PackID; // the store's name for it
    std::vector<std::string> Tags;
    platform::StoreProductType ProductType;
    std::string GooglePlayProductID, AppleProductID;
    int NumberOfGems, SubscriptionDays;
    bool LimitToOne;
    std::string SizzleTextLocKey, IconPrefab, ParticlesOnGotGemsDialog;
    float Cost; // for sorting; players pay the store's price
    std::string DebugAnalyticsStoreItemName;
    bool IsCurrencyPack; // listed among the gems
    std::vector<ItemAmountPair> BundleItems;
    std::string ValueStampText;

    std::string LocalizedCost = "???", LocalizedProductName = "???"; // until the store has told them
    // Whether this player sees it. What was paid for is given all the same.
    bool IsOffered = false;

    bool IsPremiumLand() const { return PackID == "premium_land"; }
    bool IsPremiumLand2() const {
        return PackID == "premium_land_2a" || PackID == "premium_land_2b" || PackID == "premium_land_2c";
    }
    bool IsPremiumLand3() const { return PackID == "premium_land_3"; }
    bool IsAnyPremiumLand() const { return IsPremiumLand() || IsPremiumLand2() || IsPremiumLand3(); }
    bool IsStarterPack() const { return PackID == "starter_pack"; }
    bool IsAlarmBonus() const { return PackID.starts_with("alarm_bonus_"); }
    bool IsEventOffer() const { return PackID.starts_with("event_offer"); }
    bool IsTimedBundle() const { return PackID.starts_with("timedbundlechest_"); }
    bool IsCRMOffer() const { return PackID.starts_with("crm_offer"); }
    bool IsBabyDragonOffer() const { return PackID.starts_with("baby_dragons"); }
    bool IsCRMPremiumLandOffer() const { return PackID.starts_with("crm_premium_land_offer"); }
    bool IsRoyalPass() const { return PackID.starts_with("royal_pass"); }
    bool IsFBSMysticOffer() const { return PackID.starts_with("fbs_"); }
    bool IsSubscription() const { return SubscriptionDays > 0; }
    bool IsSeasonalOffer() const;

    static void LoadDefinitions();
    static inline std::deque<PremiumCurrencyPackDefinition> Definitions; // the whole catalogue
    static const PremiumCurrencyPackDefinition* GetDefinitionById(const std::string& id); // or null
    static const PremiumCurrencyPackDefinition* GetPremiumLand2Definition();              // at today's price
    static const PremiumCurrencyPackDefinition* GetStarterPackDefinition() {
        return GetDefinitionById("starter_pack");
    }
    static const PremiumCurrencyPackDefinition* GetRoyalPass() { return GetDefinitionById("royal_pass"); }
    static void UpdateWithRemoteStoreData(const std::vector<platform::StoreProduct>& products);
};

// Which packs a player is offered: the A/B test names tags.
namespace VGIAPStoreHelper {

const std::vector<std::string>& GetIapTags(); // the player's; they stay the same until the next start
bool IsValidTag(const std::vector<std::string>& tags, const std::vector<std::string>& playerTags);

} // namespace VGIAPStoreHelper
} // namespace game
