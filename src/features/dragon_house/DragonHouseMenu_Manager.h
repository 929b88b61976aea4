#pragma once

#include "engine/base/Enum.h"
#include "features/shop/items/ShopOrder.h"

#include <string>

namespace game {

// The menu of the dragon house: what the player owns there, and what can be bought.
class DragonHouseMenu_Manager {
public:
    ENUM_IN_CLASS(TabType, int, Inventory = 0, Gacha, DailyDeals, Shop, IAP, NUM_BEHAVIORS)

    // On the player's shelves only what belongs to the set, or the chain; "" for all.
    struct InventoryFilter {
        std::string SelectedSetId, SelectedChainId;
    };
    static inline InventoryFilter Filter;

    static ShopShelf GetVisibleItems(TabType tab);
    static int GetBadgeCountForTab(TabType tab);
    static int GetTotalBadgeCount();
    static void MarkTabSeen(TabType tab);
    static void BeginFirstVisit(); // what a newcomer finds in the shop has always been there

    static void OpenMenu(TabType tab, bool fromCannotAfford); // NUM_BEHAVIORS: it chooses
    static void CloseMenu();
};

} // namespace game
