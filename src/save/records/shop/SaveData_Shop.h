#pragma once

#include "save/records/features/SaveData_DailyPass.h"
#include "save/records/shop/SaveData_TimedShopEntry.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

struct SaveData_ShopLimitedItem {
    std::string m_prefabId;
    int m_totalPurchased = 0;

    FIELDS_NAMED(SaveData_ShopLimitedItem, (m_prefabId, "0"), (m_totalPurchased, "1"))
};

struct SaveData_Shop {
    static constexpr int k_binaryFormat = 11;

    std::vector<std::string> UnlocksActivatedByPlayer; // entries of the catalogue
    std::vector<std::string> HardCoinIDsPurchased;     // packs of gems, whenever bought
    std::optional<SaveData_DailyPass> m_dailyPass;
    bool DidPurchasePremiumLand = false, DidPurchasePremiumLand2 = false, DidPurchasePremiumLand3 = false;
    bool DidPurchaseStarterPack = false;
    std::vector<std::string> EventTimedOffersPurchased, PurchasedTimedBundleChests, PurchasedProgressionDupes;
    std::vector<SaveData_TimedShopEntry> SmartTimedShopEntries; // by slot
    std::vector<SaveData_ShopLimitedItem> ShopLimitedItems;

    FIELDS_NAMED(SaveData_Shop, (UnlocksActivatedByPlayer, "0"), (HardCoinIDsPurchased, "1"),
                 (m_dailyPass, "2"), (DidPurchasePremiumLand, "3"), (DidPurchaseStarterPack, "4"),
                 (EventTimedOffersPurchased, "5"), (PurchasedTimedBundleChests, "6"),
                 (PurchasedProgressionDupes, "7"), (SmartTimedShopEntries, "8"),
                 (DidPurchasePremiumLand2, "9"), (DidPurchasePremiumLand3, "10"), (ShopLimitedItems, "11"))
};

} // namespace game
