#pragma once

#include "engine/base/Enum.h"

namespace game {

// The menu of the dragon house: what the player owns there, and what can be bought.
class DragonHouseMenu_Manager {
public:
    ENUM_IN_CLASS(TabType, int, Inventory = 0, Gacha, DailyDeals, Shop, IAP, NUM_BEHAVIORS)

    static void OpenMenu(TabType tab, bool fromCannotAfford);
};

} // namespace game
