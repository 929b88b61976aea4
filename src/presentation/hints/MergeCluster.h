#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace game {

class Cell;
class DrawnObject;

// Like objects that lie close enough to each other that one more of them, put beside them, merges with all.
struct MergeCluster {
    std::vector<DrawnObject*> members;
    std::vector<Cell*> placements;     // where that one more may be put; some come twice
    std::vector<DrawnObject*> movable; // members at the ends: to move one of these breaks nothing

    explicit operator bool() const { return !members.empty(); }
    engine::Vec3 DrawnCenter() const;

    // Takes out of `objects` whatever it looked at. Empty when no two lie close enough.
    static MergeCluster TakeFrom(std::vector<DrawnObject*>& objects, bool requireDeadLand);
    static std::vector<Cell*> PlacesBeside(const DrawnObject& object); // on living land
};

} // namespace game
