#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "shop/ShopMenu_ItemDefinition.h"

namespace game {

// The shop with tabs, which takes the place of the older shops where it is switched on.
class ShopV2Manager {
public:
    ENUM_IN_CLASS(ShopV2_Tab_Behavior, int, Egg = 0, Treasure, Gems, Build, Zazo, Boutique, Level,
                  NUM_BEHAVIORS)

    // What gets dearer for good with every purchase, by the kind of object.
    static inline engine::OrderedMap<std::string, ShopMenu_ItemDefinition>
        ShopItemsByPrefabWithPermaIncrements;

    static bool IsEnabled();
    static void OpenShopV2(ShopV2_Tab_Behavior tab, bool fromCannotAfford);
};

} // namespace game
