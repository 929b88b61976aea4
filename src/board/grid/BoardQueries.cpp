// Where things are on the board, and points on and around it.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/IntCoordinate2D.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "levels/data/MapData.h"
#include "levels/fog/FogMap.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <utility>

namespace game {

// Each object once, by its lower left cell.
template <class Test>
std::vector<MetaCell> Board::GetMetaCellsWithOccupant(bool allowDeadCells, Test test) const {
    std::vector<MetaCell> found;
    const auto addFrom = [&](const Cells& cells) {
        for (const Cell* cell : cells) {
            const DrawnObject* occupant = cell->Occupant();
            if (occupant && test(*occupant->Definition) && occupant->m_metaCell.Anchor() == cell)
                found.push_back(occupant->m_metaCell);
        }
    };
    addFrom(LivingCells());
    if (allowDeadCells) addFrom(DeadCells());
    return found;
}

std::vector<MetaCell> Board::GetMetaCellsWithOccupantOfType(const MatchObjectDefinition& definition,
                                                            bool allowDeadCells) const {
    return GetMetaCellsWithOccupant(allowDeadCells,
                                    [&](const MatchObjectDefinition& kind) { return &kind == &definition; });
}

std::vector<MetaCell> Board::GetMetaCellsWithOccupantOfSameChainAs(const std::string& chain,
                                                                   int chainIndexToBiasToward,
                                                                   bool allowDeadCells) const {
    std::vector<MetaCell> found =
        GetMetaCellsWithOccupant(allowDeadCells, [&](const MatchObjectDefinition& kind) {
            return kind.HasChain && kind.m_locKey_Chain == chain;
        });
    if (chainIndexToBiasToward < 0) return found;
    const auto distance = [&](const MetaCell& cell) {
        return std::abs(cell.Anchor()->Occupant()->Definition->ChainPosition - chainIndexToBiasToward);
    };
    int nearest = std::numeric_limits<int>::max();
    for (const MetaCell& cell : found) nearest = std::min(nearest, distance(cell));
    std::erase_if(found, [&](const MetaCell& cell) { return distance(cell) != nearest; });
    return found;
}

void Board::UpdateOffGridMatchLocations(const std::vector<DrawnObject*>& objectsOfType) {
    for (Cell* cell : std::exchange(m_cellsWithOffGridMatchObjects, {})) cell->ClearOffGridMatchObjects();
    for (DrawnObject* object : objectsOfType)
        if (Cell* cell = GetCell(object->Position2D())) {
            cell->AddOffGridMatchObject(*object);
            m_cellsWithOffGridMatchObjects.push_back(cell);
        }
}

Board::Cells Board::GetAdjacentCells(const MetaCell& metaCell) const {
    Cells adjacent;
    if (!metaCell) return adjacent;
    const int left = metaCell.CellIndex_Left() - 1, right = metaCell.CellIndex_Right() + 1;
    const int bottom = metaCell.CellIndex_Bottom() - 1, top = metaCell.CellIndex_Top() + 1;
    const auto add = [&](int x, int y) {
        if (Cell* cell = GetCell(x, y)) adjacent.push_back(cell);
    };
    for (int x = left; x <= right; ++x) {
        add(x, bottom);
        add(x, top);
    }
    for (int y = bottom + 1; y < top; ++y) {
        add(left, y);
        add(right, y);
    }
    return adjacent;
}

engine::Vec2 Board::GetRandomOffGridPosition(float randomRadius) const {
    const bool alongColumns = Globals::CoinFlip(), onNearBorder = Globals::CoinFlip();
    const auto along = [](int size) { return float(Globals::RandomInt(0, size - 1)); };
    const auto border = [&](int size) { return onNearBorder ? 0.f : float(size); };
    const engine::Vec2 grid = alongColumns ? engine::Vec2{along(m_widthInCells), border(m_heightInCells)}
                                           : engine::Vec2{border(m_widthInCells), along(m_heightInCells)};
    const float x = Globals::Random(-randomRadius, randomRadius);
    return MapGridToWorld(grid) + WorldOffset + engine::Vec2{x, Globals::Random(-randomRadius, randomRadius)};
}

engine::Vec2 Board::GetRandomPointOnInternalGridJoint() const {
    const int x = Globals::RandomInt(1, m_widthInCells - 1);
    return MapGridToWorld(float(x), float(Globals::RandomInt(1, m_heightInCells - 1)));
}

std::optional<engine::Vec2> Board::TryGetRandomPointInZone(int zone) const {
    const auto* squares = m_mapData->TryGetZoneCoordinates(zone);
    if (!squares) return {};
    const IntCoordinate2D square = Globals::RandomElement(*squares);
    return MapGridToWorld(float(square.X), float(square.Y));
}

int Board::GetZoneIdFromCellCoordinates(int x, int y) const {
    return m_mapData->GetZoneIdFromCoordinates(x, y);
}

bool Board::IsZoneUnfogged(int zone) const {
    const auto* squares = m_mapData->TryGetZoneCoordinates(zone);
    return squares && m_fogMap->IsClearAt(squares->front().X, squares->front().Y);
}

} // namespace game
