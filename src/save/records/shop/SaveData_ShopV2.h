#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace game {

struct SaveData_DrawnObject;

// Something bought that isn't on a board yet: an object, or the site on which a building grows.
struct SaveData_BoughtItem {
    std::string ItemId;
    bool IsConstruction = false;

    FIELDS_NAMED(SaveData_BoughtItem, (ItemId, "0"), (IsConstruction, "1"))

    // New objects. What no longer exists is left out, with a word in the log.
    static std::vector<SaveData_DrawnObject> GetRewardsList(const std::vector<SaveData_BoughtItem>& items);
};

struct SaveData_ShopV2_Basket {
    std::string LevelId; // where the items were bought
    std::vector<SaveData_BoughtItem> Items;

    FIELDS_NAMED(SaveData_ShopV2_Basket, (LevelId, "0"), (Items, "1"))
};

// The settings of the shop for this player. Lists are texts with commas.
struct SaveData_ShopV2ExperimentData {
    bool Active = false;
    std::string VariantName;
    std::string EggTab_Whitelist, EggTab_Blacklist, TreasureTab_Whitelist, TreasureTab_Blacklist;
    std::string BuildTab_Blacklist;
    bool VideoBoothDisabled = false;

    FIELDS_NAMED(SaveData_ShopV2ExperimentData, (Active, "0"), (VariantName, "1"), (EggTab_Whitelist, "2"),
                 (EggTab_Blacklist, "3"), (TreasureTab_Whitelist, "4"), (TreasureTab_Blacklist, "5"),
                 (BuildTab_Blacklist, "7"), (VideoBoothDisabled, "8"))
};

// The shop with tabs.
struct SaveData_ShopV2 {
    engine::OrderedSet<std::string> PlayerSeenShopItems;
    std::vector<SaveData_ShopV2_Basket> Baskets;
    SaveData_ShopV2ExperimentData ExperimentData;

    FIELDS_NAMED(SaveData_ShopV2, (PlayerSeenShopItems, "0"), (Baskets, "1"), (ExperimentData, "2"))

    // Null when there is none and none is to be made.
    SaveData_ShopV2_Basket* GetBasketForLevel(const std::string& levelId, bool create);
};

} // namespace game
