/*
 * Treats a rectangle of board cells as one place where an object can stand. The public
 * constructors check the place with the board; after that, most questions and changes walk the
 * range from Cells() and pass the work on to the single cells, with Any and All joining their
 * answers. Occupants are stored in the cells, not here, so two MetaCells over the same squares see
 * the same objects. An object has to match the rectangle in size before it is put in. Searches for
 * merge partners start from the cells just outside the edges.
 */
#include "board/grid/MetaCell.h"

#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

// Both refusals return before Unchecked fills in the place, so the members keep their defaults.
// The request is never shrunk or shifted to fit.
MetaCell::MetaCell(int boardX, int boardY, int width, int height) {
    if (width < 1 || height < 1) {
        GuiManager::ErrorMessage(
            fmt::format("Trying to make MetaCell with less than a dimension of 1! Size requested: ({}, {})",
                        width, height));
        return;
    }
    if (Board::Instance()->WouldMetaCellBeOutOfBounds_OrOverNullCell(boardX, boardY, width, height,
                                                                     OOBErrorTypeID::ShowIfAnyOOB))
        return;
    *this = Unchecked(boardX, boardY, width, height);
}

MetaCell::MetaCell(int boardX, int boardY, const MatchObjectDefinition& definition) {
    const int width = definition.WidthInTiles, height = definition.HeightInTiles;
    if (!Board::Instance()->WouldMetaCellBeOutOfBounds_OrOverNullCell(
            boardX, boardY, width, height, OOBErrorTypeID::ShowIfAnyOOB, definition.PrefabName))
        *this = Unchecked(boardX, boardY, width, height);
}

// Asks the board nothing, so the caller vouches for the place: Cells() turns these indices
// straight into a position in the board's array.
MetaCell MetaCell::Unchecked(int boardX, int boardY, int width, int height) {
    MetaCell cell;
    cell.m_xCellIndexLowerLeft = boardX;
    cell.m_yCellIndexLowerLeft = boardY;
    cell.m_widthInCells = width;
    cell.m_heightInCells = height;
    return cell;
}

engine::Vec2 MetaCell::Center() const {
    // Whole grid coordinates lie on the corners of squares, hence the half size: 2 by 1 cells at
    // (3, 4) have their centre at (4, 4.5).
    return Board::MapGridToWorld(float(m_xCellIndexLowerLeft) + float(m_widthInCells) * 0.5f,
                                 float(m_yCellIndexLowerLeft) + float(m_heightInCells) * 0.5f);
}

MetaCell::Range MetaCell::Cells() const {
    const Board* board = HasCell() && Board::Exists() ? Board::Instance() : nullptr;
    // Two equal ends make an empty range, so loops over it need no test of their own for a missing
    // cell or board.
    if (!board) return {{nullptr, 1, 1}, {nullptr, 1, 1}};
    // The board stores its cells column by column. On a board 10 cells high, a place 2 wide and 3
    // high covers the offsets 0, 1, 2 and 10, 11, 12 from its corner, and the end lies at 20,
    // where a third column would start.
    Cell* const* corner = &board->m_cells[board->Index(m_xCellIndexLowerLeft, m_yCellIndexLowerLeft)];
    const int column = board->HeightInCells();
    return {{corner, m_heightInCells, column}, {corner + m_widthInCells * column, m_heightInCells, column}};
}

Cell* MetaCell::Anchor() const {
    return HasCell() ? Board::Instance()->GetCell(m_xCellIndexLowerLeft, m_yCellIndexLowerLeft) : nullptr;
}
Cell* MetaCell::OppositeAnchor() const {
    return HasCell() ? Board::Instance()->GetCell(CellIndex_Right(), CellIndex_Top()) : nullptr;
}

template <class Test> bool MetaCell::Any(Test test) const {
    for (Cell& cell : Cells())
        if (test(cell)) return true;
    return false;
}
// Without the HasCell test, a MetaCell with no cells would pass every check, as Any finds nothing
// that fails.
template <class Test> bool MetaCell::All(Test test) const {
    return HasCell() && !Any([&](Cell& cell) { return !test(cell); });
}

bool MetaCell::Occupied() const {
    return Any([](Cell& cell) { return cell.Occupied(); });
}

// An object that covers several of the cells is listed once, where it is first met. Overlap
// occupants are left out.
std::vector<DrawnObject*> MetaCell::GetOccupants() const {
    std::vector<DrawnObject*> occupants;
    for (Cell& cell : Cells())
        if (cell.Occupied() &&
            std::find(occupants.begin(), occupants.end(), cell.Occupant()) == occupants.end())
            occupants.push_back(cell.Occupant());
    return occupants;
}

// Looks at the anchor only and relies on SetOverlapOccupant having filled all cells alike. A null
// object matches an anchor that has no overlap occupant.
bool MetaCell::IsOverlapObject(const DrawnObject* object) const {
    const Cell* anchor = Anchor();
    return anchor && anchor->OverlapOccupant() == object;
}

// Without size parity, one cell under a 2 by 2 object counts as fully occupied by it. The size
// check reads the object's definition, so null may be passed only when parity isn't required.
bool MetaCell::IsFullyOccupiedBy(const DrawnObject* object, bool requireSizeParity) const {
    if (requireSizeParity && !VerifySizesMatch(*object, true)) return false;
    return All([&](Cell& cell) { return cell.Occupant() == object; });
}

bool MetaCell::VerifySizesMatch(const DrawnObject& object, bool showErrorOnMismatch) const {
    const int width = object.Definition->WidthInTiles, height = object.Definition->HeightInTiles;
    if (width == m_widthInCells && height == m_heightInCells) return true;
    if (showErrorOnMismatch)
        GuiManager::ErrorMessage(
            fmt::format("Size mismatch in MetaCell. Object size: [{}, {}] and MetaCell Size: [{}, {}]", width,
                        height, m_widthInCells, m_heightInCells));
    return false;
}

bool MetaCell::CanBeOccupiedBy(const DrawnObject& object) const {
    return VerifySizesMatch(object, true) && All([&](Cell& cell) { return cell.CanBeOccupiedBy(object); });
}
bool MetaCell::CanBeOverlapOccupiedBy(const DrawnObject& object) const {
    return VerifySizesMatch(object, true) &&
           All([&](Cell& cell) { return cell.CanBeOverlapOccupiedBy(object); });
}
bool MetaCell::OccupantsCanBePushedOutAndOccupiedBy(const DrawnObject& pusher) const {
    return VerifySizesMatch(pusher, true) &&
           All([&](Cell& cell) { return cell.OccupantsCanBePushedOutAndOccupiedBy(pusher); });
}
bool MetaCell::OccupantsCanConsume(const DrawnObject& pusher) const {
    return All([&](Cell& cell) { return cell.OccupantsCanConsume(pusher); });
}
// Any stops at the first cell whose occupant takes the pusher, so a consumer that covers several
// cells isn't offered it again after that.
bool MetaCell::TryOccupantConsume(DrawnObject& pusher) const {
    return Any([&](Cell& cell) { return cell.TryOccupantConsume(pusher); });
}

void MetaCell::SetOccupant(DrawnObject& object) const {
    if (!VerifySizesMatch(object, true)) return;
    for (Cell& cell : Cells()) cell.SetOccupant(object);
}
void MetaCell::SetOverlapOccupant(DrawnObject& object) const {
    if (!VerifySizesMatch(object, true)) return;
    for (Cell& cell : Cells()) cell.SetOverlapOccupant(object);
}

void MetaCell::Vacate(DrawnObject& object) const {
    // A wrong size is only reported here, while the setters give up on it: the cells that do hold
    // the object must still be freed.
    VerifySizesMatch(object, true);
    const auto nameOf = [](const DrawnObject* occupant) {
        return occupant ? occupant->ToString() : std::string();
    };
    for (Cell& cell : Cells()) {
        if (cell.Occupant() == &object)
            cell.ClearOccupant();
        else if (cell.OverlapOccupant() == &object)
            cell.ClearOverlapOccupant();
        else
            GuiManager::ErrorMessage(fmt::format(
                "{} is trying to vacate a MetaCell, but it's not there. Instead found a cell inside that "
                "contains: Occupant: {} and Overlap Occupant: {}",
                object.Name(), nameOf(cell.Occupant()), nameOf(cell.OverlapOccupant())));
    }
}

void MetaCell::HighlightRed_AnyObstructingCells(const DrawnObject& object) const {
    for (Cell& cell : Cells())
        if (!cell.CanBeOccupiedBy(object)) cell.HighlightRed();
}
void MetaCell::UnhighlightAnyRedCells() const {
    for (Cell& cell : Cells()) cell.Unhighlight();
}

bool MetaCell::MeetsRequirements(bool allowOccupied, bool allowDead, bool allowSticky) const {
    // With everything allowed, having a cell is enough, and the tests for decor and locked
    // keyholes below don't apply.
    if (allowOccupied && allowDead && allowSticky) return HasCell();
    return All([&](Cell& cell) {
        return !cell.IsDecor && (allowOccupied || !cell.Occupied()) && (allowDead || !cell.Dead()) &&
               (allowSticky || !cell.IsSticky) && !cell.IsLockedKeyhole();
    });
}

bool MetaCell::HasAnyDeadCells() const {
    return Any([](Cell& cell) { return cell.Dead(); });
}

int MetaCell::GetAverageDeathLevel() const {
    int sum = 0;
    for (Cell& cell : Cells())
        if (cell.Dead()) sum += cell.DeathComponent()->GetDeadLevel().Level;
    // Living cells add nothing to the sum but count in the area. One dead cell of level 3 in a 2
    // by 2 place gives 3 / 4 = 0, raised to 1, so that 0 is left to mean no death.
    return sum > 0 ? std::max(1, sum / Area()) : 0;
}

// A corner cell passes two of the tests and a single cell all four, so these can't be joined with
// else. A 2 by 2 place has eight such neighbours; diagonal ones aren't visited, and missing ones
// at the edge of the land are skipped.
template <class Visit> void MetaCell::ForEachOutsideNeighbour(Visit visit) const {
    const auto visitIfThere = [&](Cell* neighbour) {
        if (neighbour) visit(*neighbour);
    };
    for (Cell& cell : Cells()) {
        if (cell.XIndex() == CellIndex_Left()) visitIfThere(cell.Left());
        if (cell.XIndex() == CellIndex_Right()) visitIfThere(cell.Right());
        if (cell.YIndex() == CellIndex_Bottom()) visitIfThere(cell.Down());
        if (cell.YIndex() == CellIndex_Top()) visitIfThere(cell.Up());
    }
}

void MetaCell::FindAvailableMatchesFor_Recursive(const MatchObjectDefinition& definition,
                                                 std::vector<engine::Ref<DrawnObject>>& partners,
                                                 DrawnObject& requestor) const {
    ForEachOutsideNeighbour([&](Cell& cell) { cell.RecursiveFindMatches(definition, partners, requestor); });
}

// All starting cells share one cellsChecked set and one partner list, so what one side has found
// is known to the next.
void MetaCell::FindAvailableMatchesFor_Recursive_NoReservation(
    const MatchObjectDefinition& definition, std::vector<engine::Ref<DrawnObject>>& partners,
    DrawnObject& requestor, std::unordered_set<const Cell*>& cellsChecked) const {
    ForEachOutsideNeighbour([&](Cell& cell) {
        cell.RecursiveFindMatches_NoReservation(definition, partners, requestor, cellsChecked);
    });
}

bool MetaCell::SharesXorYOverlap(const MetaCell& other) const {
    const auto inLine = [](int low, int high, int otherLow, int otherHigh) {
        const auto strictlyInside = [&](int value) { return otherLow < value && value < otherHigh; };
        return low == otherLow || high == otherHigh || strictlyInside(low) || strictlyInside(high);
    };
    return inLine(CellIndex_Left(), CellIndex_Right(), other.CellIndex_Left(), other.CellIndex_Right()) ||
           inLine(CellIndex_Bottom(), CellIndex_Top(), other.CellIndex_Bottom(), other.CellIndex_Top());
}

float MetaCell::GetCellSeparationInCellRings(const MetaCell& other) const {
    const engine::Vec2 gap = Board::MapWorldToGrid(Center()) - Board::MapWorldToGrid(other.Center());
    // The longer axis decides, so diagonal steps count as one ring: single cells 3 columns and 2
    // rows apart are 3 rings apart. Places of odd and even size can give halves.
    return std::max(std::fabs(gap.x), std::fabs(gap.y));
}

// Distances within the tolerance count as equal, so rounding in the grid and world conversions
// can't make a tie look closer. In a tie the answer is false whichever of the two is asked.
bool MetaCell::IsCloserToInCellRingCount(const MetaCell& otherCell, const MetaCell& compareTo) const {
    constexpr float k_separationToleranceToConsiderSameDistanceApart = 0.001f;
    return GetCellSeparationInCellRings(compareTo) + k_separationToleranceToConsiderSameDistanceApart <
           otherCell.GetCellSeparationInCellRings(compareTo);
}

// Rows play no part. Apart from equal columns, only the right edges are compared: columns 1 to 2
// against 2 to 3 give true, the reverse false.
bool MetaCell::OverlapsLeftwardOn(const MetaCell& other) const {
    if (!other) return true;
    if (CellIndex_Left() == other.CellIndex_Left() && m_widthInCells == other.m_widthInCells) return true;
    return CellIndex_Right() < other.CellIndex_Right();
}

std::string MetaCell::ToString() const {
    if (Area() == 1)
        return fmt::format("-=MetaCell=- Size 1, Cell Index: [{}, {}]", m_xCellIndexLowerLeft,
                           m_yCellIndexLowerLeft);
    return fmt::format("-=MetaCell=- Size({}, {}) Lower Left Cell Index: [{}, {}]", m_widthInCells,
                       m_heightInCells, m_xCellIndexLowerLeft, m_yCellIndexLowerLeft);
}

} // namespace game
