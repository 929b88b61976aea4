#pragma once

#include "data/containers/UberDictionary.h"

#include <string>
#include <vector>

namespace game {

// A fixed bundle of items, given whole.
struct LootListDefinition {
    struct ItemAmountPair {
        std::string ItemID;
        int Count = 1;
    };
    std::vector<ItemAmountPair> Items;

    static inline UberDictionary<std::string, LootListDefinition> Definitions{"Definitions",
                                                                              "LootListDefinition"};
    static void LoadPredefinedBundles(); // throws NullReference without its table
};

} // namespace game
