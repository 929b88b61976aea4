// Free places, and places by size: rings of cells and of rectangles that grow outwards from a start.
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "engine/base/Random.h"
#include "engine/draw/Renderer.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "ui/GuiManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

namespace game {

namespace {

template <class T> T RandomElement(const std::vector<T>& list) {
    return list.empty() ? T{} : list[engine::Random::Shared().Int(0, int(list.size()))];
}

// Once around the border of a box of squares, from the upper left corner clockwise, inside the grid only.
template <class Visit>
void WalkBorder(int left, int bottom, int right, int top, int width, int height, Visit visit) {
    if (top >= 0 && top < height)
        for (int x = std::max(left, 0); x < std::min(right, width); ++x) visit(x, top);
    if (right >= 0 && right < width)
        for (int y = std::min(top, height - 1); y > std::max(bottom, -1); --y) visit(right, y);
    if (bottom >= 0 && bottom < height)
        for (int x = std::min(right, width - 1); x > std::max(left, -1); --x) visit(x, bottom);
    if (left >= 0 && left < width)
        for (int y = std::max(bottom, 0); y < std::min(top, height); ++y) visit(left, y);
}

// Collects rings from the start outwards: all of them, or up to the first that has any candidate.
template <class T, class Ring>
std::vector<T> GatherRings(int radius, CellProximitySearchTypeID searchType, Ring ring) {
    std::vector<T> candidates;
    for (int r = 0; r <= radius; ++r) {
        ring(r, candidates);
        if (searchType == CellProximitySearchTypeID::PreferCloser && !candidates.empty()) break;
    }
    return candidates;
}

// The lowest cell of a row of `size` cells whose middle is nearest to the coordinate.
int LowerLeftIndex(float center, int size) {
    if (size % 2 == 1) return int(center - float((size - 1) / 2));
    const float low = center - float((size - 2) / 2);
    const float fraction = std::fabs(low) - std::floor(std::fabs(low));
    return int(low) - (fraction <= 0.5f ? 1 : 0);
}

} // namespace

// Cells.

Cell* Board::GetCellNear(engine::Vec2 world) const {
    if (Cell* under = GetCell(world)) return under;
    Cell* nearest = nullptr;
    float nearestDistance = std::numeric_limits<float>::max();
    for (Cell* cell : m_cells) {
        if (!cell) continue;
        const float distance = engine::Distance(world, cell->Center());
        if (distance < nearestDistance) {
            nearest = cell;
            nearestDistance = distance;
        }
    }
    if (!nearest)
        GuiManager::ErrorMessage("Ended with a null cell in GetCellNear(), which should be impossible.");
    return nearest;
}

int Board::MaxCellCountToEdgeOfBoardFrom(const Cell& start) const {
    const int x = start.XIndex(), y = start.YIndex();
    return std::max({x, m_widthInCells - x, y, m_heightInCells - y});
}

template <class Visit> void Board::ForEachSquareOfRing(const Cell& center, int radius, Visit visit) const {
    if (radius < 1) return visit(center.Square());
    const int x = center.XIndex(), y = center.YIndex();
    WalkBorder(x - radius, y - radius, x + radius, y + radius, m_widthInCells, m_heightInCells,
               [&](int column, int row) { visit(Index(column, row)); });
}

Board::Cells Board::GetCellRing(const Cell& center, int radius) const {
    Cells ring;
    ForEachSquareOfRing(center, radius, [&](std::size_t square) {
        if (m_cells[square]) ring.push_back(m_cells[square]);
    });
    return ring;
}

Cell* Board::GetEmptyCellNear(engine::Vec2 world, int radius, CellProximitySearchTypeID searchType,
                              bool allowDeadCells) const {
    const Cell* center = GetCellNear(world);
    if (!center) return nullptr;
    if (radius < 0) radius = MaxCellCountToEdgeOfBoardFrom(*center);
    return RandomElement(GatherRings<Cell*>(radius, searchType, [&](int r, Cells& candidates) {
        ForEachSquareOfRing(*center, r, [&](std::size_t square) {
            if (m_emptyCells.Contains(square) && (allowDeadCells || !m_cells[square]->DeathComponent()))
                candidates.push_back(m_cells[square]);
        });
    }));
}

engine::Vec2 Board::GetEmptyWorldPointNear(engine::Vec2 world, int radius,
                                           CellProximitySearchTypeID searchType, bool allowDeadCells) const {
    const Cell* cell = GetEmptyCellNear(world, radius, searchType, allowDeadCells);
    if (!cell) return world;
    if (!cell->Renderer()) return cell->Center();
    constexpr float k_inner = 0.5f; // of the drawn box, whose corners lie on the cells beside it
    const engine::Vec2 center = cell->Center(),
                       reach = cell->Renderer()->WorldBounds().Size().XY() * (k_inner / 2);
    engine::Random& random = engine::Random::Shared();
    const float x = random.Float(center.x - reach.x, center.x + reach.x);
    return {x, random.Float(center.y - reach.y, center.y + reach.y)};
}

Cell* Board::GetRandomEmptyCell() const {
    return RandomElement(EmptyCells());
}
Cell* Board::GetRandomEmptyLivingCell() const {
    return RandomElement(EmptyLivingCells());
}
Cell* Board::GetRandomLivingCell(bool preferEmpty) const {
    return preferEmpty && !EmptyCells().empty() ? GetRandomEmptyLivingCell() : RandomElement(LivingCells());
}

// Rectangles.

bool Board::WouldMetaCellBeOutOfBounds_OrOverNullCell(int x, int y, int width, int height,
                                                      OOBErrorTypeID errorType,
                                                      const std::string& name) const {
    const bool reportAll = errorType == OOBErrorTypeID::ShowIfAnyOOB;
    const auto report = [&](const std::string& size) {
        GuiManager::ErrorMessage(fmt::format(
            "Tile '{}' is out of bounds in level {}: tile position=[{},{}],{} board "
            "size=[{}x{}]",
            name, m_ownerLevel ? m_ownerLevel->ID : "", x, y, size, m_widthInCells, m_heightInCells));
    };
    if (!InBounds(x, y, false)) {
        if (reportAll || errorType == OOBErrorTypeID::ShowIfLowerLeftAnchorIsOOB) report("");
        return true;
    }
    if (x + width > m_widthInCells || y + height > m_heightInCells) {
        if (reportAll) report(fmt::format(" tile size=[{}x{}],", width, height));
        return true;
    }
    for (int column = x; column < x + width; ++column)
        for (int row = y; row < y + height; ++row) {
            if (!OverNullCell(column, row)) continue;
            if (reportAll || errorType == OOBErrorTypeID::ShowIfOverNullCell)
                GuiManager::ErrorMessage(fmt::format(
                    "Tile '{}' would be over a null cell inside the board at: [{}, {}], size=[{}x{}]", name,
                    column, row, width, height));
            return true;
        }
    return false;
}

MetaCell Board::GetMetaCell(int x, int y, int width, int height, OOBErrorTypeID errorType) const {
    return WouldMetaCellBeOutOfBounds_OrOverNullCell(x, y, width, height, errorType)
               ? MetaCell{}
               : MetaCell::Unchecked(x, y, width, height);
}

MetaCell Board::GetMetaCell_CenteredOn(engine::Vec2 world, int width, int height,
                                       bool errorIfOverNullCell) const {
    const engine::Vec2 grid = MapWorldToGrid(world);
    const int x = std::clamp(LowerLeftIndex(grid.x, width), 0, std::max(0, m_widthInCells - width));
    const int y = std::clamp(LowerLeftIndex(grid.y, height), 0, std::max(0, m_heightInCells - height));
    if (const MetaCell there = GetMetaCell(x, y, width, height, OOBErrorTypeID::SuppressErrors)) return there;
    if (errorIfOverNullCell)
        ErrorReporting::RecordLog(
            fmt::format("Tried to get a centered MetaCell centered at ({}, {}) but it was over a null cell.",
                        world.x, world.y));
    return GetMetaCellNear(MapGridToWorld(float(x) + 0.5f, float(y) + 0.5f),
                           {.width = width, .height = height, .allowOccupied = true, .allowDead = true});
}

MetaCell Board::GetMetaCell_CenteredOn(engine::Vec2 world, const DrawnObject& forObject,
                                       bool errorIfOverNullCell) const {
    return GetMetaCell_CenteredOn(world, forObject.Definition->WidthInTiles,
                                  forObject.Definition->HeightInTiles, errorIfOverNullCell);
}

MetaCell Board::GetClosestMetaCellToScreenCenter() const {
    const CameraManager* camera = CameraManager::Instance();
    return camera ? GetMetaCell_CenteredOn(camera->ScreenCenterWorldCoords(), 1, 1, false) : MetaCell{};
}

void Board::AddMetaCellRing(std::vector<MetaCell>& ring, const MetaCell& around, int radius,
                            const MetaCellSearch& search) const {
    const auto addIfFree = [&](int x, int y) {
        if (!search.allowOccupied && !m_emptyCells.Contains(Index(x, y))) return; // most fail here, and fast
        const MetaCell candidate =
            GetMetaCell(x, y, search.width, search.height, OOBErrorTypeID::SuppressErrors);
        if (candidate.MeetsRequirements(search.allowOccupied, search.allowDead, search.allowSticky))
            ring.push_back(candidate);
    };
    const int x = around.CellIndex_Left(), y = around.CellIndex_Bottom();
    if (radius < 1) return addIfFree(x, y);
    const int left = x - radius + 1 - (search.allowOverlapOfCenter ? 1 : search.width);
    const int bottom = y - radius + 1 - (search.allowOverlapOfCenter ? 1 : search.height);
    WalkBorder(left, bottom, x + around.WidthInCells() + radius - 1, y + around.HeightInCells() + radius - 1,
               m_widthInCells, m_heightInCells, addIfFree);
}

std::vector<MetaCell> Board::GetMetaCellRing(const MetaCell& around, int radius,
                                             const MetaCellSearch& search) const {
    std::vector<MetaCell> ring;
    AddMetaCellRing(ring, around, radius, search);
    return ring;
}

// The pictures of the gates: small things can't be seen behind them.
static std::vector<engine::Bounds> GatesOf(const Level* level) {
    std::vector<engine::Bounds> gates;
    const auto* kind =
        level && level->Data ? MatchObjectDefinition::Find(level->Data->LevelCompletion_PrefabName) : nullptr;
    if (kind)
        for (const DrawnObject* gate : DrawnObject::ObjectsOfKind(*kind))
            gates.push_back(gate->DrawnBounds());
    return gates;
}

MetaCell Board::GetMetaCellNear(const MetaCell& around, const MetaCellSearch& search) const {
    if (!around) return {};
    const int radius = search.radius < 0 ? MaxCellCountToEdgeOfBoardFrom(*around.Anchor()) : search.radius;
    const std::vector<engine::Bounds> gates = GatesOf(m_ownerLevel);
    const auto isHidden = [&](const MetaCell& place) {
        const engine::Vec2 center = place.Center();
        return std::ranges::any_of(gates, [&](const engine::Bounds& gate) {
            return gate.Contains(engine::Vec3(center, gate.Center().z));
        });
    };
    const auto gather = [&](bool alsoHidden) {
        return GatherRings<MetaCell>(radius, search.proximity, [&](int r, std::vector<MetaCell>& found) {
            AddMetaCellRing(found, around, r, search);
            if (!alsoHidden) std::erase_if(found, isHidden);
        });
    };
    std::vector<MetaCell> candidates = gather(false);
    if (candidates.empty() && !gates.empty()) candidates = gather(true);
    if (search.adjacency == CellAdjacencySearchTypeID::PreferAdjacent) {
        std::vector<MetaCell> inLine;
        for (const MetaCell& candidate : candidates)
            if (candidate.SharesXorYOverlap(around)) inLine.push_back(candidate);
        if (!inLine.empty()) candidates = std::move(inLine);
    }
    return RandomElement(candidates);
}

MetaCell Board::GetMetaCellNear(engine::Vec2 world, const MetaCellSearch& search) const {
    const Cell* start = GetCellNear(world);
    return start ? GetMetaCellNear(MetaCell::Unchecked(start->XIndex(), start->YIndex(), 1, 1), search)
                 : MetaCell{};
}

// Room.

bool Board::BoardTooFullFor(const MatchObjectDefinition& definition) const {
    if (!definition.RequiresCellPlacement) return false;
    const int width = definition.WidthInTiles, height = definition.HeightInTiles;
    const auto isFree = [](const Cell* cell) { return !cell->IsLockedKeyhole(); };
    const Cells& cells = EmptyLivingCells();
    if (width * height == 1)
        return std::count_if(cells.begin(), cells.end(), isFree) <= PlaceRules::Here().tilesKeptFree;
    if (int(cells.size()) < width * height + 2) return true;
    return std::none_of(cells.begin(), cells.end(), [&](const Cell* corner) {
        return GetMetaCell(corner->XIndex(), corner->YIndex(), width, height, OOBErrorTypeID::SuppressErrors)
            .MeetsRequirements(false, false, true);
    });
}

} // namespace game
