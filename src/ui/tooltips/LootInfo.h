#pragma once

#include "board/behaviours/LootInfoItem.h"

#include <string>
#include <vector>

namespace game {

// What the player may know of a surprise before buying it.
struct LootInfo {
    std::string GuaranteedReward; // said first; may be empty
    std::string ItemCount;        // such as "2-4"
    std::vector<LootInfoItem> Items;

    static LootInfo Of(const MatchObjectDefinition& kind); // of what a tap gives; the likeliest first

    // Of rewards that are drawn several times by their weights: the chance that a reward is among them.
    struct WeightedReward {
        std::string RewardId;
        float Weight;
    };
    static std::vector<LootInfoItem> OfDraws(const std::vector<WeightedReward>& rewards, int minDraws,
                                             int maxDraws);
};

} // namespace game
