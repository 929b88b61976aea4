#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "board/objects/merge/ChainMatchInfo.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;

// All objects of a level, and lists of those that somebody looks for. Icons aren't among them. The level owns
// it, so another level begins with an empty one. Others read it through DrawnObject.
class BoardObjects {
public:
    using List = std::vector<DrawnObject*>;

    static BoardObjects& Here(); // of the current level; an empty one where there is none

    void AddToLists(DrawnObject& object);
    bool Remove(DrawnObject& object); // whether it was registered
    void CoveredByDeadLand(DrawnObject& object);
    void FreedFromDeadLand(DrawnObject& object);
    void AddDragonPower(int amount);

    engine::OrderedMap<std::uint64_t, DrawnObject*> byGuid;
    engine::OrderedMap<const MatchObjectDefinition*, List> byKind;
    engine::OrderedMap<CategoryID, List> byCategory;
    List harvestables, offGrid, buildables, stealables, enemyBreakables, livingDragonBreakables;
    int dragonPower = 0;
    std::unordered_map<std::uint64_t, ChainMatchInfo> mergeChains; // by the GUID of who started them
};

} // namespace game
