#pragma once

#include "save/records/SaveData_Shop.h"

#include <string>

namespace game {

// What the shops remember of the player. An id that is added again counts once.
class ShopSaveManager {
public:
    static bool DidPurchaseStarterPack() { return s_saved.DidPurchaseStarterPack; }
    static bool DidPurchasePremiumLand() { return s_saved.DidPurchasePremiumLand; }
    static bool DidPurchasePremiumLand2() { return s_saved.DidPurchasePremiumLand2; }
    static bool DidPurchasePremiumLand3() { return s_saved.DidPurchasePremiumLand3; }

    static void PurchasedTimedBundleChest(const std::string& id);
    static bool HasPurchasedTimedBundleChest(const std::string& id);

    static SaveData_Shop GetSaveDataObject() { return s_saved; }
    // Premium land that was bought in this run stays bought, whatever an older save says.
    static void InitFromSaveData(const SaveData_Shop& saved);

private:
    static inline SaveData_Shop s_saved;
};

} // namespace game
