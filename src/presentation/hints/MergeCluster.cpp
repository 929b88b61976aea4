/*
 * Groups like objects that a single further one could join, and collects the cells where that one
 * may go. TakeFrom starts a ClusterSearch at the first object of the caller's list; the search
 * recurses from object to object, striking each visited one off that same list. Touching objects
 * widen the choice of cells, while objects one gap apart narrow it to the cells they share. What
 * was looked at stays off the list even if its cluster is rejected, so repeated calls work through
 * the rest.
 */
#include "presentation/hints/MergeCluster.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

struct Offset {
    int x, y;
};
constexpr std::array<Offset, 4> k_immediate{{{0, 1}, {1, 0}, {0, -1}, {-1, 0}}};
// Whoever lies here becomes a neighbour after one move.
constexpr std::array<Offset, 8> k_far{{{0, 2}, {2, 0}, {0, -2}, {-2, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}}};

// Offsets count from the object's left and bottom cell index. Cells beyond the board come back
// null and are skipped; occupied cells are returned like free ones.
template <class Offsets>
std::vector<Cell*> NeighbourCells(const DrawnObject& object, bool allowDead, const Offsets& offsets) {
    std::vector<Cell*> cells;
    for (const Offset& offset : offsets) {
        Cell* cell = Board::Instance()->GetCell(object.m_metaCell.CellIndex_Left() + offset.x,
                                                object.m_metaCell.CellIndex_Bottom() + offset.y);
        if (cell && (allowDead || !cell->Dead())) cells.push_back(cell);
    }
    return cells;
}

// Floods from one object to all like ones that could merge together.
class ClusterSearch {
public:
    ClusterSearch(DrawnObject& first, std::vector<DrawnObject*>& remaining) : m_remaining(remaining) {
        m_found.placements = MergeCluster::PlacesBeside(first);
        Visit(first);
    }
    MergeCluster Found() { return std::move(m_found); }

private:
    // Striking the object off before going on is what ends the recursion, as no object can be
    // reached twice.
    void Visit(DrawnObject& object) {
        m_found.members.push_back(&object);
        std::erase(m_remaining, &object);
        const bool reachedNeighbour = VisitNeighbours(object);
        // The far search goes on from the member added last, which after the neighbours' visits
        // needn't be `object`. If neither search reached anybody, nothing was added, so the last
        // member is `object` itself: an end of the cluster.
        DrawnObject& last = *m_found.members.back();
        if (!VisitFarOnes(last) && !reachedNeighbour) m_found.movable.push_back(m_found.members.back());
    }

    bool VisitNeighbours(const DrawnObject& object) {
        bool reached = false;
        // Members may lie on dead land, so it is allowed here, though a placement never is.
        for (Cell* cell : NeighbourCells(object, true, k_immediate)) {
            DrawnObject* next = RemainingOn(*cell);
            if (!next) continue;
            // While all members touch, a cell beside one of them connects to the whole group. Once
            // a gap has been bridged, a cell beside the newcomer alone would leave the gap open,
            // so nothing more is added.
            if (m_allTouch)
                for (Cell* place : MergeCluster::PlacesBeside(*next)) m_found.placements.push_back(place);
            reached = true;
            Visit(*next);
        }
        return reached;
    }

    // Joins those that the same free cell connects, which leaves only such cells to choose from.
    bool VisitFarOnes(const DrawnObject& object) {
        bool reached = false;
        for (Cell* cell : NeighbourCells(object, true, k_far)) {
            DrawnObject* next = RemainingOn(*cell);
            if (!next) continue;
            std::vector<Cell*> shared = MergeCluster::PlacesBeside(*next);
            // With objects at (0,0) and (2,0) only (1,0) is beside both and remains. With (0,0)
            // and (1,1) both (1,0) and (0,1) do.
            std::erase_if(shared, [this](Cell* place) {
                return std::ranges::find(m_found.placements, place) == m_found.placements.end();
            });
            if (shared.empty()) continue;
            m_found.placements = std::move(shared);
            m_allTouch = false;
            reached = true;
            Visit(*next);
        }
        return reached;
    }

    // Null also for an occupant that isn't in the list: a different object, or one visited
    // already.
    DrawnObject* RemainingOn(const Cell& cell) const {
        const auto found = std::ranges::find(m_remaining, cell.Occupant());
        return found != m_remaining.end() && (*found)->m_metaCell ? *found : nullptr;
    }

    std::vector<DrawnObject*>& m_remaining;
    MergeCluster m_found;
    bool m_allTouch = true;
};

} // namespace

// Needs at least one member, since it divides by their number.
engine::Vec3 MergeCluster::DrawnCenter() const {
    engine::Vec3 sum;
    for (const DrawnObject* member : members) sum = sum + member->DrawnCenter();
    return sum * (1 / float(members.size()));
}

std::vector<Cell*> MergeCluster::PlacesBeside(const DrawnObject& object) {
    return NeighbourCells(object, false, k_immediate);
}

MergeCluster MergeCluster::TakeFrom(std::vector<DrawnObject*>& objects, bool requireDeadLand) {
    std::erase_if(objects, [](const DrawnObject* object) { return !object->m_metaCell; });
    while (!objects.empty()) {
        // Each search removes at least its first object from the list, so the loop ends.
        MergeCluster found = ClusterSearch(*objects.front(), objects).Found();
        const bool isWanted =
            !requireDeadLand ||
            std::ranges::any_of(found.members, [](const DrawnObject* member) { return member->Dead(); });
        if (found.members.size() >= 2 && !found.placements.empty() && isWanted) return found;
    }
    return {};
}

} // namespace game
