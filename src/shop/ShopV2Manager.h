#pragma once

#include "engine/base/Enum.h"

namespace game {

// The shop with tabs, which takes the place of the older shops where it is switched on.
class ShopV2Manager {
public:
    ENUM_IN_CLASS(ShopV2_Tab_Behavior, int, Egg = 0, Treasure, Gems, Build, Zazo, Boutique, Level,
                  NUM_BEHAVIORS)

    static bool IsEnabled();
    static void OpenShopV2(ShopV2_Tab_Behavior tab, bool fromCannotAfford);
};

} // namespace game
