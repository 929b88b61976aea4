#pragma once

#include "save/records/shop/SaveData_Shop.h"

#include <string>

namespace game {

struct PremiumCurrencyPackDefinition;

// What the shops remember of the player. An id that is added again counts once.
class ShopSaveManager {
public:
    static bool DidPurchaseStarterPack() { return s_saved.DidPurchaseStarterPack; }
    static bool DidPurchasePremiumLand() { return s_saved.DidPurchasePremiumLand; }
    static bool DidPurchasePremiumLand2() { return s_saved.DidPurchasePremiumLand2; }
    static bool DidPurchasePremiumLand3() { return s_saved.DidPurchasePremiumLand3; }

    static void OwnStarterPack() { s_saved.DidPurchaseStarterPack = true; }
    static bool OwnsPremiumLand(int land); // 1 to 3
    static void OwnPremiumLand(int land);

    // Counts what is no land, bundle or starter pack. The first time of each pack is told as an event.
    static void HardCoinPurchaseMade(const PremiumCurrencyPackDefinition& pack);
    static bool HardCoinEverPurchased(const PremiumCurrencyPackDefinition& pack);

    // Entries of the catalogues wait for stars, and then for a tap.
    static bool DidPlayerActivateUnlock(const std::string& saveId);
    static void NewUnlockActivated(const std::string& saveId);

    // Purchases of things that are limited, by the kind of object: entries that sell the same count together.
    static int TimesPurchased(const std::string& prefabName);
    static void CountLimitedPurchase(const std::string& prefabName);
    static void ForgetLimitedPurchases(const std::string& prefabName);

    static std::vector<SaveData_TimedShopEntry>& SmartTimedShopEntries() {
        return s_saved.SmartTimedShopEntries;
    }
    static std::optional<SaveData_DailyPass>& DailyPassRecord() { return s_saved.m_dailyPass; }
    static bool WasTimedShopSeen();
    static void MarkTimedShopSeen(bool seen);

    static void PurchasedTimedBundleChest(const std::string& id);
    static bool HasPurchasedTimedBundleChest(const std::string& id);

    static SaveData_Shop GetSaveDataObject() { return s_saved; }
    // Premium land that was bought in this run stays bought, whatever an older save says.
    static void InitFromSaveData(const SaveData_Shop& saved);

private:
    static inline SaveData_Shop s_saved;
};

} // namespace game
