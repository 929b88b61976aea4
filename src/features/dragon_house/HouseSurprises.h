#pragma once

#include <string>
#include <vector>

namespace game {

struct DragonHouseGachaEntryR0;
struct DragonHouseGachaTierR0;
struct LootInfo;

// What surprises hold.
namespace HouseSurprises {

std::vector<std::string> GenerateGachaLoot(const DragonHouseGachaTierR0& tier);
// One draw by the weights; null when there is nothing to draw.
const DragonHouseGachaEntryR0*
GetRewardsFromGachaEntries(const std::vector<DragonHouseGachaEntryR0>& entries);
LootInfo OddsOf(const DragonHouseGachaTierR0& tier); // exactly those that are drawn

} // namespace HouseSurprises
} // namespace game
