#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// An experiment's rules that reshape loaded loot tables:
//
//   {"Replaces":   [{"Name": "Loot_A", "DefaultItem": "Coin", "OtherItems": [{"Id": "Gem", "Chance": 0.1}]}],
//    "Overwrites": [{"Name": "Loot_B", "OtherItems": {"0": {"Id": "Gem", "Chance": 0.1}}}]}
class LootTableTest {
public:
    struct ItemChancePair {
        std::string Id;
        float Chance = 0;
        FIELDS(ItemChancePair, Id, Chance)
    };
    struct ReplaceRule {
        std::string Name, DefaultItem;
        std::optional<std::vector<ItemChancePair>> OtherItems; // all entries of the table
        FIELDS(ReplaceRule, Name, DefaultItem, OtherItems)
    };
    struct OverwriteRule {
        std::string Name, DefaultItem;
        engine::OrderedMap<int, ItemChancePair> OtherItems; // by the place of the entry
        FIELDS(OverwriteRule, Name, DefaultItem, OtherItems)
    };
    struct Data {
        std::vector<ReplaceRule> Replaces;
        std::vector<OverwriteRule> Overwrites;
        FIELDS(Data, Replaces, Overwrites)
    };

    explicit LootTableTest(const std::string& json);
    // Stops at the first rule that fits no table or entry, and reports it; rules before it stay in force.
    void Apply() const;

private:
    std::optional<Data> TestData;
};

} // namespace game
