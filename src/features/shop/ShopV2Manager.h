#pragma once

#include "engine/base/Enum.h"
#include "save/records/shop/SaveData_ShopV2.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class BaseShopItemData;

// The shop: what lies on its shelves here and now, what of it is new, and what was bought and waits for its
// board. An experiment switches on its newer rules; without them the catalogues are sold as they always were.
class ShopV2Manager {
public:
    ENUM_IN_CLASS(ShopV2_Context, int, Camp = 0, Event, Level, WorldMap)
    ENUM_IN_CLASS(ShopV2_Tab_Behavior, int, Egg = 0, Treasure, Gems, Build, Zazo, Boutique, Level,
                  NUM_BEHAVIORS)

    struct ShopV2TabData {
        std::string Id;
        ShopV2_Tab_Behavior Behavior{};
        std::vector<ShopV2_Context> Contexts; // where it is offered
        std::string StatsName;
    };

    static void Init();      // reads the tables
    static bool IsEnabled(); // the newer rules

    // --- The shelves ---

    using Item = std::shared_ptr<BaseShopItemData>;
    static std::vector<Item> GetVisibleItems(ShopV2_Tab_Behavior tab); // in their order
    static Item GetAnchoredItem(ShopV2_Tab_Behavior tab);        // that stays beside the others; or null
    static std::vector<ShopV2TabData> TabsHere();                // that have something, in the table's order
    static bool CanOpen(ShopV2_Tab_Behavior tab);                // one of them; gems need the store, too
    static int OrderOf(int order, int orderV2, bool isBuilding); // the one that counts for this player

    // --- What is new ---

    static int GetBadgeCountForTab(ShopV2_Tab_Behavior tab);
    static int GetTotalBadgeCount(); // of the tabs that are here; to a newcomer the shop itself is new
    static void BeginFirstVisit();   // what a newcomer finds has always been there
    static bool HasSeenItem(const std::string& saveId);
    static void MarkItemSeen(const std::string& saveId);
    static void MarkTabSeen(ShopV2_Tab_Behavior tab);

    // --- The basket of each level, which is saved with the player ---

    static const std::vector<SaveData_BoughtItem>& Basket(const std::string& levelId);
    static void AddPurchasedItemToBasket(const std::string& levelId, const std::string& prefabName,
                                         bool isConstruction);
    static void FlushPurchasedItemBasket(const std::string& levelId); // in one bubble onto its board

    // --- The window ---

    static ShopV2_Context ContextHere();
    static void OpenShopV2(ShopV2_Tab_Behavior tab, bool fromCannotAfford,
                           const std::string& breadcrumb = {});
    static void CloseShopV2();
};

} // namespace game
