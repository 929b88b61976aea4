#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "data/currencies/CurrencyID.h"

#include <string>

namespace game {

// An object that the shop sells.
struct ShopMenu_ItemDefinition {
    CurrencyID CurrencyType = CurrencyID::NONE;
    int BaseCost = 0;
    int CostCap = -1; // one below the base cost caps nothing

    // It gets dearer with every object of the category on the board, a higher one counting as the lower ones
    // that went into it, and for good with every purchase.
    int CategoryCostIncrement = 0;
    CategoryID CostIncrementCategory = CategoryID::NONE;
    int PermaCostIncrement = 0;
    std::string PermaIncrementTag;

    int GetCurrentCost() const;
};

} // namespace game
