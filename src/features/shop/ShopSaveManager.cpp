#include "features/shop/ShopSaveManager.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugCommand.h"
#include "engine/base/Text.h"
#include "engine/store/Preferences.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "framework/events/SystemEventManager.h"
#include "save/records/PlayerSection.h"

#include <algorithm>

namespace game {

static const PlayerSection s_shopSection(
    "shop", [](SaveData_PlayerData& saved) { saved.m_shopData = ShopSaveManager::GetSaveDataObject(); },
    [](const SaveData_PlayerData& saved) {
        ShopSaveManager::InitFromSaveData(saved.m_shopData.value_or(SaveData_Shop()));
    });

// Things of bundles lie locked on the board until the bundle is bought.
static const bool s_bundleLocks = (
    BoardHooks::MustBeBought =
        [](const MatchObjectDefinition& kind) {
            return (kind.HasCategory(CategoryID::StarterBundle_1) &&
                    !ShopSaveManager::DidPurchaseStarterPack()) ||
                   (kind.PrefabName.starts_with("TimedBundleChest_") &&
                    !ShopSaveManager::HasPurchasedTimedBundleChest(engine::ToLower(kind.PrefabName)));
        },
    true);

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
    if (pack.IsAnyPremiumLand() || pack.IsStarterPack() || pack.IsTimedBundle()) return;
    if (AddOnce(s_saved.HardCoinIDsPurchased, pack.SaveID))
        SystemEventManager::Instance().RaiseEvent(SystemEventType::HardCoinPurchaseMade, pack);
}
bool ShopSaveManager::HardCoinEverPurchased(const PremiumCurrencyPackDefinition& pack) {
    return Contains(s_saved.HardCoinIDsPurchased, pack.SaveID);
}

bool ShopSaveManager::DidPlayerActivateUnlock(const std::string& saveId) {
    return Contains(s_saved.UnlocksActivatedByPlayer, saveId);
}
void ShopSaveManager::NewUnlockActivated(const std::string& saveId) {
    AddOnce(s_saved.UnlocksActivatedByPlayer, saveId);
}

int ShopSaveManager::TimesPurchased(const std::string& prefabName) {
    const auto& all = s_saved.ShopLimitedItems;
    const auto found = std::ranges::find(all, prefabName, &SaveData_ShopLimitedItem::m_prefabId);
    return found == all.end() ? 0 : found->m_totalPurchased;
}
void ShopSaveManager::CountLimitedPurchase(const std::string& prefabName) {
    auto& all = s_saved.ShopLimitedItems;
    const auto found = std::ranges::find(all, prefabName, &SaveData_ShopLimitedItem::m_prefabId);
    if (found == all.end())
        all.push_back({prefabName, 1});
    else
        ++found->m_totalPurchased;
}
void ShopSaveManager::ForgetLimitedPurchases(const std::string& prefabName) {
    std::erase_if(s_saved.ShopLimitedItems, [&](const auto& item) { return item.m_prefabId == prefabName; });
}

static constexpr const char* k_timedShopSeen = "have_new_timed_shop_items_been_seen";
bool ShopSaveManager::WasTimedShopSeen() {
    return engine::Preferences::GetInt(k_timedShopSeen);
}
void ShopSaveManager::MarkTimedShopSeen(bool seen) {
    engine::Preferences::SetInt(k_timedShopSeen, seen);
    engine::Preferences::Save();
}

void ShopSaveManager::PurchasedTimedBundleChest(const std::string& id) {
    AddOnce(s_saved.PurchasedTimedBundleChests, id);
}
bool ShopSaveManager::HasPurchasedTimedBundleChest(const std::string& id) {
    return Contains(s_saved.PurchasedTimedBundleChests, id);
}

template <auto List> static void Forget(const std::string&) {
    SaveData_Shop saved = ShopSaveManager::GetSaveDataObject();
    (saved.*List).clear();
    ShopSaveManager::InitFromSaveData(saved);
}
static const DebugCommand s_forgetForDevelopers[]{
    {"ShopSaveManager: Debug_ResetShopUnlocks", Forget<&SaveData_Shop::UnlocksActivatedByPlayer>},
    {"ShopSaveManager: Debug_ResetOneTimePurchases", Forget<&SaveData_Shop::HardCoinIDsPurchased>},
    {"ShopSaveManager: Debug_ResetTimedShopEntries", Forget<&SaveData_Shop::SmartTimedShopEntries>}};

void ShopSaveManager::InitFromSaveData(const SaveData_Shop& saved) {
    const SaveData_Shop before = std::exchange(s_saved, saved);
    s_saved.DidPurchasePremiumLand |= before.DidPurchasePremiumLand;
    s_saved.DidPurchasePremiumLand2 |= before.DidPurchasePremiumLand2;
    s_saved.DidPurchasePremiumLand3 |= before.DidPurchasePremiumLand3;
    if (s_saved.m_dailyPass && s_saved.m_dailyPass->DaysLeftToCollect < 1)
        s_saved.m_dailyPass.reset(); // used up
}

} // namespace game
