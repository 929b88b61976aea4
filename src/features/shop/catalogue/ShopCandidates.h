#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "features/shop/catalogue/ShopMenu_ItemDefinition.h"

namespace game {

ENUM(ShopButtonID, int, NONE = 0, ChestShop, EggShop, BoutiqueShop)

// What the shop offers under a button, here and now: by the tags of the place, of the season and those given,
// and what the white list names by SaveID. The boutique has its own tags.
ShopMenu_ItemDefinition::List
GetCandidateShopItemDefinitions(ShopButtonID button, const engine::OrderedSet<std::string>& tags = {},
                                const engine::OrderedSet<std::string>& whitelist = {});

} // namespace game
