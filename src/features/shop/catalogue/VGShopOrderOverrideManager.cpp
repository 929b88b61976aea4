/*
 * Keeps the shop order overrides sorted by priority, stores them as JSON in the preferences, and
 * flattens them into one id list and one placement map for the getters. Init reads them back and
 * Add puts one in, and both end with Join.
 */
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"

#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Preferences.h"
#include "framework/infra/VGJson.h"

#include <algorithm>

namespace game {

static constexpr const char* k_shopOverrides = "SHOP_OVERRIDE";

// The two lower fields are derived from the first. After any change to the list Join has to run,
// or the getters go on giving the old order.
struct ShopOverrides {
    std::vector<VGShopOrderOverrideResponse> all; // by priority
    std::vector<std::string> ids;
    engine::OrderedMap<std::string, int> placements;

    void Join() {
        ids.clear();
        placements.Clear();
        for (VGShopOrderOverrideResponse& one : all) {
            ids.insert(ids.end(), one.orderIdList.begin(), one.orderIdList.end());
            // Stable, so placements with the same order stay as they were sent.
            std::ranges::stable_sort(one.exactPlacementList, {}, &VGShopOrderOverrideExactPlacement::order);
            for (const auto& [prefab, order] : one.exactPlacementList) placements.Add(prefab, order);
        }
    }
};
static ShopOverrides s_shopOverrides;

void VGShopOrderOverrideManager::Init() {
    s_shopOverrides = {
        VGJson::DeserializeEach<VGShopOrderOverrideResponse>(engine::Preferences::GetText(k_shopOverrides))};
    if (s_shopOverrides.all.empty()) engine::Preferences::Delete(k_shopOverrides);
    s_shopOverrides.Join();
}

void VGShopOrderOverrideManager::Add(VGShopOrderOverrideResponse wanted) {
    if (wanted.orderIdList.empty() && wanted.exactPlacementList.empty())
        return engine::Log::Warning("[VGShopOrder] Trying to add Null Shop Order Override, ignoring");
    engine::Log::Info(engine::FormatText("[VGShopOrder] Added shop order override with PriorityIndex {0}",
                                         wanted.priorityIndex));
    auto& all = s_shopOverrides.all;
    // With priorities 1 and 3 kept, another 3 replaces the old one, and a 2 is sorted in between.
    std::erase_if(all, [&](const auto& one) { return one.priorityIndex == wanted.priorityIndex; });
    all.push_back(std::move(wanted));
    std::ranges::stable_sort(all, {}, &VGShopOrderOverrideResponse::priorityIndex);
    engine::Preferences::SetText(k_shopOverrides, engine::JsonText(engine::ToJson(all)));
    s_shopOverrides.Join();
}

// The reference stays valid, but its contents change with the next Join.
const std::vector<std::string>& VGShopOrderOverrideManager::GetOrderOverrideList() {
    return s_shopOverrides.ids;
}
const engine::OrderedMap<std::string, int>& VGShopOrderOverrideManager::GetExactPlacementList() {
    return s_shopOverrides.placements;
}

} // namespace game
