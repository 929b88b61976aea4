/*
 * Orders shelves in passes laid over one another, where items that tie keep the order they came
 * in. Sort ranks by state, then lets configured overrides move single items, and lastly pulls
 * running offers to the front, so an offer outranks an override. The ranks read State, Remaining
 * and Offer as last refreshed, so refresh the items before sorting.
 */
#include "features/shop/items/ShopOrder.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "features/shop/catalogue/VGShopOrderOverrideManager.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "features/shop/items/ShopV2_ItemData.h"

#include <algorithm>
#include <ranges>
#include <tuple>

namespace game {

static bool IsLocked(const BaseShopItemData& item) {
    return item.State == BaseShopItemData::ItemState::Locked;
}

// Tuples compare from the left and false sorts before true. An unlocked thing without an offer and
// with order 5 gives (false, false, true, 5), ahead of a locked one for 10 stars with (false,
// true, false, 10); sold out things come after both.
static auto RankOnShelf(const std::shared_ptr<BaseShopItemData>& item) {
    return IsLocked(*item) ? std::tuple(item->IsSoldOut(), true, false, item->StarsToUnlock)
                           : std::tuple(item->IsSoldOut(), false, !item->Offer, item->SortOrder);
}

static void ApplyShopOrderOverrides(ShopShelf& shelf) {
    if (!HalcyraAppConfig::Settings.EnableShopOrderOverride) return;
    // Each match is moved to the head, so going backwards leaves the first id in front: for A, B
    // the moves are B, then A.
    for (const std::string& id : VGShopOrderOverrideManager::GetOrderOverrideList() | std::views::reverse) {
        const auto found = std::ranges::find_if(
            shelf, [&](const auto& item) { return item->IsNamed(id) && !IsLocked(*item); });
        if (found != shelf.end()) std::rotate(shelf.begin(), found, found + 1);
    }
    for (const auto& [kind, place] : VGShopOrderOverrideManager::GetExactPlacementList()) {
        const auto found = std::ranges::find_if(
            shelf, [&](const auto& item) { return item->Kind && item->Kind->PrefabName == kind; });
        if (found == shelf.end() || found == shelf.begin()) continue;
        const auto item = *found;
        shelf.erase(found);
        shelf.insert(shelf.begin() + std::clamp(place, 0, int(shelf.size())), item);
    }
}

static void PutSeasonFirst(ShopShelf& shelf) {
    const auto end = std::stable_partition(shelf.begin(), shelf.end(),
                                           [](const auto& item) { return item->Offer.has_value(); });
    std::stable_sort(shelf.begin(), end,
                     [](const auto& a, const auto& b) { return a->BaseCost > b->BaseCost; });
}

void ShopOrder::SortBuildings(ShopShelf& shelf) {
    std::ranges::stable_sort(shelf, {}, RankOnShelf);
}
void ShopOrder::Sort(ShopShelf& shelf) {
    SortBuildings(shelf);
    ApplyShopOrderOverrides(shelf);
    PutSeasonFirst(shelf);
}

void ShopOrder::SortGems(ShopShelf& shelf) {
    // The cast needs every item to be a pack of gems. Cost is negated so that dear packs lead in
    // an ascending sort: -100 comes before -20.
    std::ranges::stable_sort(shelf, {}, [](const auto& item) {
        const PremiumCurrencyPackDefinition& pack =
            static_cast<const ShopV2_PremiumCurrencyItemData&>(*item).Pack();
        return std::tuple(!item->Offer, !pack.IsSubscription(), -pack.Cost, pack.LimitToOne);
    });
}

void ShopOrder::ArrangeInTwoRows(ShopShelf& shelf) {
    ShopShelf coins, gems;
    for (auto& item : shelf)
        (item->CostCurrency == CurrencyID::Emblems ? coins : gems).push_back(std::move(item));
    Sort(coins);
    Sort(gems);
    shelf.clear();
    // The rows alternate, coins first; when one runs out, the rest of the other follows without
    // gaps.
    for (std::size_t i = 0; i < std::max(coins.size(), gems.size()); ++i) {
        if (i < coins.size()) shelf.push_back(coins[i]);
        if (i < gems.size()) shelf.push_back(gems[i]);
    }
}

} // namespace game
