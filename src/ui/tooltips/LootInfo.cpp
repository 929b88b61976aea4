/*
 * Works out the chances told to the player, from what a tap on a kind gives or from weighted
 * draws, likeliest first.
 */
#include "ui/tooltips/LootInfo.h"

#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <algorithm>
#include <cmath>

namespace game {

// Stable, so items with equal chances keep the order they came in.
static void SortByChance(std::vector<LootInfoItem>& items) {
    std::ranges::stable_sort(items, std::ranges::greater(), &LootInfoItem::Probability);
}

LootInfo LootInfo::Of(const MatchObjectDefinition& kind) {
    if (!kind.TapBehavior) return {};
    LootInfo info{.ItemCount = kind.TapBehavior->LootCount().ToReadableString(),
                  .Items = kind.TapBehavior->GetLootInfo()};
    SortByChance(info.Items);
    return info;
}

std::vector<LootInfoItem> LootInfo::OfDraws(const std::vector<WeightedReward>& rewards, int minDraws,
                                            int maxDraws) {
    // Each number of draws is as likely as the others.
    const auto chanceOf = [=](double share) {
        // Averages the chance of missing in every draw over the possible numbers of draws. A share
        // of 0.5 with 1 to 2 draws misses (0.5 + 0.25) / 2 = 0.375, so the chance is 0.625.
        double missed = 0;
        for (int draws = minDraws; draws <= maxDraws; ++draws) missed += std::pow(1 - share, draws);
        return float(1 - missed / std::max(maxDraws - minDraws + 1, 1));
    };
    double sum = 0;
    // Counts the weights of ids that aren't found too, though those get no item. A sum of 0 gives
    // an empty list.
    for (const WeightedReward& reward : rewards) sum += reward.Weight;
    std::vector<LootInfoItem> items;
    for (const WeightedReward& reward : rewards)
        if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.RewardId); kind && sum > 0)
            items.push_back({chanceOf(reward.Weight / sum), kind});
    SortByChance(items);
    return items;
}

} // namespace game
