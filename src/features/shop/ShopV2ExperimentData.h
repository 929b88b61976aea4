#pragma once

#include "config/ExperimentData.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

// Whether the player has the newer shop, and what it offers him.
struct ShopV2ExperimentData : SaveData_ShopV2ExperimentData {
    FIELDS_NAMED(ShopV2ExperimentData, (Active, "active"), (VariantName, "variant_name"),
                 (EggTab_Whitelist, "egg_tab_whitelist"), (EggTab_Blacklist, "egg_tab_blacklist"),
                 (TreasureTab_Whitelist, "treasure_tab_whitelist"),
                 (TreasureTab_Blacklist, "treasure_tab_blacklist"),
                 (BuildTab_Blacklist, "build_tab_blacklist"), (VideoBoothDisabled, "video_booth_disabled"))
};
inline ExperimentData<ShopV2ExperimentData> k_shopExperiment("hc_shop_v2");

} // namespace game
