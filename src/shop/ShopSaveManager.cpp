#include "shop/ShopSaveManager.h"

#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

static const PlayerSection s_shopSection(
    "shop", [](SaveData_PlayerData& saved) { saved.m_shopData = ShopSaveManager::GetSaveDataObject(); },
    [](const SaveData_PlayerData& saved) {
        if (saved.m_shopData) ShopSaveManager::InitFromSaveData(*saved.m_shopData);
    });

using Ids = std::vector<std::string>;

static bool Contains(const Ids& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}
static void AddOnce(Ids& ids, const std::string& id) {
    if (!Contains(ids, id)) ids.push_back(id);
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
