#include "shop/ShopSaveManager.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Text.h"
#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

static const PlayerSection s_shopSection(
    "shop", [](SaveData_PlayerData& saved) { saved.m_shopData = ShopSaveManager::GetSaveDataObject(); },
    [](const SaveData_PlayerData& saved) {
        if (saved.m_shopData) ShopSaveManager::InitFromSaveData(*saved.m_shopData);
    });

// Things of bundles lie locked on the board until the bundle is bought.
static const bool s_bundleLocks =
    (BoardHooks::MustBeBought =
         [](const MatchObjectDefinition& kind) {
             return (kind.HasCategory(CategoryID::StarterBundle_1) && !ShopSaveManager::DidPurchaseStarterPack()) ||
                    (kind.PrefabName.starts_with("TimedBundleChest_") &&
                     !ShopSaveManager::HasPurchasedTimedBundleChest(engine::ToLower(kind.PrefabName)));
         },
     true);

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
