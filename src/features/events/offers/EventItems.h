#pragma once

#include "features/events/VGEventDefinition.h"
#include "levels/Goods.h"

#include <vector>

namespace game {

// What a live event gives stands in its document: kinds of objects, or amounts of some currency.
namespace EventItems {

// Adds it as objects. Gems, which go to the player's purse, and what this game doesn't know are left out.
void AddThings(const VGEventDefinition& event, const VGEventRewardItem& item,
               std::vector<std::string>& things);
void AddGems(const VGEventRewardItem& item, Goods& goods); // nothing for other items

} // namespace EventItems
} // namespace game
