#pragma once

#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Chests that gems open, and draws of eggs that favour those of which the player has few.
namespace HCUtils {

using ItemCounts = engine::OrderedMap<std::string, int>; // by kind

bool IsGemLockedChest(const DrawnObject& object);

// How many living objects of these kinds the player has on the board, also in its bubbles.
ItemCounts GetAllItemCountMap(const std::vector<std::string>& kinds);

// Each egg as often as the weight for the number that the player has; beyond the last weight that one holds.
// When every weight is 0, each egg once.
std::vector<std::string> GetSpawnPool(const ItemCounts& playerEggCount,
                                      const std::vector<std::string>& spawnEggs,
                                      const std::vector<int>& poolWeights);

} // namespace HCUtils
} // namespace game
