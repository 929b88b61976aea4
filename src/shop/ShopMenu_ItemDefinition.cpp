#include "shop/ShopMenu_ItemDefinition.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/PermaCostIncManager.h"

#include <algorithm>
#include <cmath>

namespace game {

int ShopMenu_ItemDefinition::GetCurrentCost() const {
    int cost = BaseCost;
    if (CategoryCostIncrement > 0)
        for (const DrawnObject* object : DrawnObject::ObjectsOfCategory(CostIncrementCategory))
            cost += CategoryCostIncrement * int(std::pow(3, std::max(object->Definition->ItemLevel - 1, 0)));
    if (PermaCostIncrement > 0) cost += PermaCostIncManager::GetIncrementValue(PermaIncrementTag);
    return CostCap >= BaseCost ? std::min(cost, CostCap) : cost;
}

} // namespace game
