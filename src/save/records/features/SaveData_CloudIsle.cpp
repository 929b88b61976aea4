/*
 * Turns the reward names of a lock into objects. Names with a definition go through the reward
 * list of the shop records; the others become objects that carry just their name.
 */
#include "save/records/features/SaveData_CloudIsle.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "save/records/shop/SaveData_ShopV2.h"

namespace game {

std::vector<SaveData_DrawnObject> SaveData_CloudIsleLock::GetRewardsList() const {
    std::vector<SaveData_BoughtItem> items;
    std::vector<SaveData_DrawnObject> unknown; // they wait in the bubble for a version that has them
    for (const std::string& item : RewardItems)
        if (MatchObjectDefinition::Find(item))
            items.push_back({item});
        else
            unknown.push_back({.m_prefabName = item});
    std::vector<SaveData_DrawnObject> rewards = SaveData_BoughtItem::GetRewardsList(items);
    // Unknown rewards come last, wherever they stood in RewardItems.
    std::ranges::move(unknown, std::back_inserter(rewards));
    return rewards;
}

} // namespace game
