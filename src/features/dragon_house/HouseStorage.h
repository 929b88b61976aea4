#pragma once

#include "data/loot/LootTable.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// A thing of the dragon house stands on its floor, lies on the shelves, or waits in the basket for a free
// place. Each way from one to another is stored in one step, so nothing is lost or doubled.
class HouseStorage {
public:
    using Result = DropLootResult;

    static Result TryMoveItemFromInventoryToLevel(const MatchObjectDefinition& kind);
    static Result TryMoveItemFromInventoryToBasket(const MatchObjectDefinition& kind);
    static Result TryMoveItemFromLevelToInventory(DrawnObject& thing);
    static Result TryMoveItemFromLevelToBasket(DrawnObject& thing);
    static bool CanPutAway(const DrawnObject& thing);
    static void PutAway(DrawnObject& thing); // where it belongs; explains itself when there is no room

    static void AddItemToBasket(const MatchObjectDefinition& kind); // in the step that pays for it
    static Result FlushBasket();                                    // onto the floor, as far as there is room
    static int GetBasketItemCount();
    static std::vector<SaveData_BoughtItem> BasketItems(); // one by one, as they came

    static int TotalInventoryCount(); // with the basket, but for surprises and dust
    static int TotalInventoryLimit();
};

} // namespace game
