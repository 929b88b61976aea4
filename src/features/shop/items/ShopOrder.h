#pragma once

#include <memory>
#include <vector>

namespace game {

class BaseShopItemData;
using ShopShelf = std::vector<std::shared_ptr<BaseShopItemData>>;

// In which order things lie on the shelves.
namespace ShopOrder {

// What can be bought, then what is locked, the next to open first. The season and what live events ask for
// come before all else.
void Sort(ShopShelf& shelf);
void SortBuildings(ShopShelf& shelf);    // the same without what live events ask for
void SortGems(ShopShelf& shelf);         // dear packs first
void ArrangeInTwoRows(ShopShelf& shelf); // one for coins, one for gems

} // namespace ShopOrder
} // namespace game
