#pragma once

#include "engine/base/News.h"

#include <cstdint>
#include <vector>

namespace game {

class DrawnObject;
class MatchObjectDefinition;
enum class CategoryID : int;

// How others find the objects of the level and hear of them. DrawnObject answers the same; who asks nothing
// else of it includes this file instead of that large one. Icons aren't on these lists.
class DrawnObjectLists {
public:
    using Handler = engine::News<DrawnObject*>;
    using Objects = std::vector<DrawnObject*>;

    static Handler OnMergeStart, OnBecomeAlive, OnObjectSpawn, OnObjectDestroy;
    static const Objects &Harvestables(), &OffGridObjects(), &Buildables(), &Stealables(), &EnemyBreakables(),
        &LivingDragonBreakables();
    static const Objects& ObjectsOfKind(const MatchObjectDefinition& kind);
    static const Objects& ObjectsOfCategory(CategoryID category);
    static int GetObjectCountOfType(const MatchObjectDefinition& kind) {
        return int(ObjectsOfKind(kind).size());
    }
    static bool GuidExists(std::uint64_t guid);
    static DrawnObject* TryGetFromGuidMap(std::uint64_t guid); // null, and a report, when there is none
    static Objects All();                                      // in the order in which they came
    static Objects GetCanBringHomeList();                      // dragons first, then the most valuable

    static int TotalDragonPower();   // of everything on the board
    static int GetCampDragonPower(); // also away from the camp
};

} // namespace game
