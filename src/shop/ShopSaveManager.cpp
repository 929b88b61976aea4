#include "shop/ShopSaveManager.h"

#include "game/SystemEventManager.h"
#include "shop/PremiumCurrencyPackDefinition.h"

#include <algorithm>

namespace game {

using Ids = std::vector<std::string>;

static bool Contains(const Ids& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}
static bool AddOnce(Ids& ids, const std::string& id) {
    if (Contains(ids, id)) return false;
    ids.push_back(id);
    return true;
}

static bool& LandFlag(SaveData_Shop& saved, int land) {
    return land == 1   ? saved.DidPurchasePremiumLand
           : land == 2 ? saved.DidPurchasePremiumLand2
                       : saved.DidPurchasePremiumLand3;
}
bool ShopSaveManager::OwnsPremiumLand(int land) {
    return LandFlag(s_saved, land);
}
void ShopSaveManager::OwnPremiumLand(int land) {
    LandFlag(s_saved, land) = true;
}

void ShopSaveManager::HardCoinPurchaseMade(const PremiumCurrencyPackDefinition& pack) {
    const bool isLand = pack.IsPremiumLand() || pack.IsPremiumLand2() || pack.IsPremiumLand3();
    if (isLand || pack.IsStarterPack() || pack.IsTimedBundle()) return;
    if (AddOnce(s_saved.HardCoinIDsPurchased, pack.SaveID))
        SystemEventManager::Instance().RaiseEvent(SystemEventType::HardCoinPurchaseMade, pack);
}
bool ShopSaveManager::HardCoinEverPurchased(const PremiumCurrencyPackDefinition& pack) {
    return Contains(s_saved.HardCoinIDsPurchased, pack.SaveID);
}

void ShopSaveManager::PurchasedTimedBundleChest(const std::string& id) {
    AddOnce(s_saved.PurchasedTimedBundleChests, id);
}
bool ShopSaveManager::HasPurchasedTimedBundleChest(const std::string& id) {
    return Contains(s_saved.PurchasedTimedBundleChests, id);
}

void ShopSaveManager::InitFromSaveData(const SaveData_Shop& saved) {
    const SaveData_Shop before = std::exchange(s_saved, saved);
    s_saved.DidPurchasePremiumLand |= before.DidPurchasePremiumLand;
    s_saved.DidPurchasePremiumLand2 |= before.DidPurchasePremiumLand2;
    s_saved.DidPurchasePremiumLand3 |= before.DidPurchasePremiumLand3;
}

} // namespace game
