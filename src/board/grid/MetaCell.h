#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <string>
#include <unordered_set>
#include <vector>

namespace game {

class Cell;
class DrawnObject;
class MatchObjectDefinition;

// The rectangle of cells that one object takes, by its lower left cell. A plain value: copy and compare it
// freely. Empty (no cells, false) when the rectangle would leave the board or cover a missing cell.
class MetaCell {
public:
    MetaCell() = default;
    MetaCell(int boardX, int boardY, int widthInCells, int heightInCells);
    MetaCell(int boardX, int boardY, const MatchObjectDefinition& definition);

    bool HasCell() const { return m_widthInCells > 0; }
    explicit operator bool() const { return HasCell(); }
    bool operator==(const MetaCell& other) const = default;

    int WidthInCells() const { return m_widthInCells; }
    int HeightInCells() const { return m_heightInCells; }
    int CellIndex_Left() const { return m_xCellIndexLowerLeft; }
    int CellIndex_Bottom() const { return m_yCellIndexLowerLeft; }
    int CellIndex_Right() const { return m_xCellIndexLowerLeft + m_widthInCells - 1; }
    int CellIndex_Top() const { return m_yCellIndexLowerLeft + m_heightInCells - 1; }
    int Area() const { return m_widthInCells * m_heightInCells; }
    engine::Vec2 Center() const; // in the world
    float X() const { return Center().x; }
    float Y() const { return Center().y; }

    // Column by column, from below.
    class Iterator;
    struct Range;
    Range Cells() const;
    Cell* Anchor() const;         // lower left; null when empty
    Cell* OppositeAnchor() const; // upper right

    bool Occupied() const;
    std::vector<DrawnObject*> GetOccupants() const; // each once
    bool IsOverlapObject(const DrawnObject* object) const;
    bool IsFullyOccupiedBy(const DrawnObject* object, bool requireSizeParity) const;
    bool VerifySizesMatch(const DrawnObject& object, bool showErrorOnMismatch) const;

    bool CanBeOccupiedBy(const DrawnObject& object) const;
    bool CanBeOverlapOccupiedBy(const DrawnObject& object) const;
    bool OccupantsCanBePushedOutAndOccupiedBy(const DrawnObject& pusher) const;
    bool OccupantsCanConsume(const DrawnObject& pusher) const;
    bool TryOccupantConsume(DrawnObject& pusher) const;

    void SetOccupant(DrawnObject& object) const;
    void SetOverlapOccupant(DrawnObject& object) const;
    void Vacate(DrawnObject& object) const;

    void HighlightRed_AnyObstructingCells(const DrawnObject& object) const;
    void UnhighlightAnyRedCells() const;

    // For free places: with all three allowed, anything goes, decoration and locked keyholes too.
    bool MeetsRequirements(bool allowedToHaveOccupiedCells, bool allowedToHaveDeadCells,
                           bool allowStickyCells) const;

    bool HasAnyDeadCells() const;
    bool Dead() const { return HasAnyDeadCells(); }
    bool Alive() const { return !HasAnyDeadCells(); }
    int GetAverageDeathLevel() const; // 0 on living land only

    // Grows `partners` by the like objects that touch this rectangle, and by those that touch them.
    void FindAvailableMatchesFor_Recursive(const MatchObjectDefinition& definition,
                                           std::vector<engine::Ref<DrawnObject>>& partners,
                                           DrawnObject& requestor) const;
    // The same without claiming them.
    void FindAvailableMatchesFor_Recursive_NoReservation(const MatchObjectDefinition& definition,
                                                         std::vector<engine::Ref<DrawnObject>>& partners,
                                                         DrawnObject& requestor,
                                                         std::unordered_set<const Cell*>& cellsChecked) const;

    // In one line with the other, sideways or upwards.
    bool SharesXorYOverlap(const MetaCell& other) const;
    // From centre to centre, in rings of cells.
    float GetCellSeparationInCellRings(const MetaCell& other) const;
    bool IsCloserToInCellRingCount(const MetaCell& otherCell, const MetaCell& compareTo) const;
    // Whether an object here is pushed to the left by one that lands on `other`.
    bool OverlapsLeftwardOn(const MetaCell& other) const;

    std::string ToString() const;

private:
    friend class Board;
    static MetaCell Unchecked(int boardX, int boardY, int widthInCells, int heightInCells);

    template <class Test> bool Any(Test test) const;
    template <class Test> bool All(Test test) const;
    template <class Visit> void ForEachOutsideNeighbour(Visit visit) const;

    int m_widthInCells = -1, m_heightInCells = -1;
    int m_xCellIndexLowerLeft = -1, m_yCellIndexLowerLeft = -1;
};

class MetaCell::Iterator {
public:
    Iterator(Cell* const* cell, int height, int columnStep)
        : m_cell(cell), m_height(height), m_columnStep(columnStep) {}
    Cell& operator*() const { return **m_cell; }
    bool operator==(const Iterator& other) const { return m_cell == other.m_cell; }
    Iterator& operator++() {
        ++m_cell;
        if (++m_row == m_height) {
            m_row = 0;
            m_cell += m_columnStep - m_height;
        }
        return *this;
    }

private:
    Cell* const* m_cell;
    int m_height, m_columnStep, m_row = 0;
};

struct MetaCell::Range {
    Iterator first, last;
    Iterator begin() const { return first; }
    Iterator end() const { return last; }
};

} // namespace game

template <> struct std::hash<game::MetaCell> {
    std::size_t operator()(const game::MetaCell& cell) const noexcept {
        return std::size_t(cell.CellIndex_Left()) * 73856093u ^
               std::size_t(cell.CellIndex_Bottom()) * 19349663u ^
               std::size_t(cell.WidthInCells()) * 83492791u ^ std::size_t(cell.HeightInCells());
    }
};
