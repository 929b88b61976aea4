#pragma once

#include "data/currencies/EconomyTypes.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;
struct PackContents;
struct PremiumCurrencyPackDefinition;

// Many things at one price: one row of their table.
struct BundleData {
    std::string ID; // also of its pack in the store, but for the starter pack's
    std::string Chest;
    int GemCost = 0;    // 0: it isn't sold for gems
    double Seconds = 0; // that it is sold
    int CampStars = 0;  // that bring its chest; 0: nothing does
    std::vector<std::string> Items;
    int Gems = 0;

    bool IsStarterPack() const { return ID == "starter_pack_bundle"; }
    EnumEconEarnType GemsCountAs() const { // in statistics
        return IsStarterPack() ? EnumEconEarnType::STARTER_PACK : EnumEconEarnType::IAP;
    }
    bool IsForGems() const { return GemCost > 0; }
    int GetPremiumCost() const;                           // in gems, now
    const PremiumCurrencyPackDefinition* GetPack() const; // or null
};

// Bundles stand in the camp as chests that are locked until they are bought. Their time runs from the moment
// in which they came; then little is left in them.
class BundleService {
public:
    static void Init();                                        // reads the table
    static const BundleData* GetBundle(const std::string& id); // or null
    static const BundleData* ChestsBundle(const DrawnObject& chest);
    static const BundleData* BundleForSale(); // whose chest stands here; or null

    static bool IsPurchased(const BundleData& bundle);
    static bool IsBundlePurchasable(const BundleData& bundle); // its time runs
    static double SecondsLeft(const BundleData& bundle);
    static void StartBundleTimer(const BundleData& bundle); // once
    static void TellOfEnd(const BundleData& bundle);        // once

    static bool BuyForGems(const BundleData& bundle);
    static void OnPurchased(const BundleData& bundle);        // its chests open
    static PackContents ContentsOf(const BundleData* bundle); // for money

    static void SendTimedBundleEvent(const BundleData& bundle, const char* step);
};

} // namespace game
