// Which land lives and which is dead.
#include "beings/land/Component_FilledWithDeath.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugCommand.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/data/MapData.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "presentation/ParticleManager.h"

#include <algorithm>

namespace game {

int Board::k_tilesLeftAtWhichToAddLevelDyingVFX = -1;

static constexpr const char* k_levelDyingParticles = "ParticleRoot_LevelIsDying";

static bool Contains(const Board::Cells& list, const Cell& cell) {
    return std::find(list.begin(), list.end(), &cell) != list.end();
}

Component_FilledWithDeath& Board::AddDeathComponentToCell(Cell& cell) {
    auto* death = cell.Owner()->Add<Component_FilledWithDeath>();
    death->Event_OnRevived += {&cell, &Cell::CellReturnedToLife};
    cell.m_deathComponent = death;
    m_deadCells.Add(cell);
    if (cell.IsOutterRingCell && !Contains(m_outterRingDeadCells, cell))
        m_outterRingDeadCells.push_back(&cell);
    m_emptyLivingCells.Remove(cell);
    m_livingCells.Remove(cell);
    return *death;
}

void Board::MoveToLivingCells(Cell& cell) {
    TryRemoveLevelDyingVFX();
    m_deadCells.Remove(cell);
    std::erase(m_outterRingDeadCells, &cell);
    m_livingCells.Add(cell);
}

// The first cell that somebody meets who walks inwards from a square of the border.
Cell* Board::GetFirstCellInLine(int x, int y, int xStep, int yStep) const {
    for (; InBounds(x, y, false); x += xStep, y += yStep)
        if (Cell* cell = m_cells[Index(x, y)]) return cell;
    return nullptr;
}

void Board::FindOutterRing() {
    m_outterRingCells.clear();
    m_outterRingDeadCells.clear();
    // A corner counts once for each border that it stands on.
    const auto add = [this](int x, int y, int xStep, int yStep) {
        Cell* cell = GetFirstCellInLine(x, y, xStep, yStep);
        if (!cell) return;
        const bool onBorder = cell->XIndex() == x && cell->YIndex() == y;
        if (onBorder || !Contains(m_outterRingCells, *cell)) m_outterRingCells.push_back(cell);
    };
    const int right = m_widthInCells - 1, top = m_heightInCells - 1;
    for (int x = 0; x < right; ++x) add(x, top, 0, -1);
    for (int y = top; y > 0; --y) add(right, y, -1, 0);
    for (int x = right; x > 0; --x) add(x, 0, 0, 1);
    for (int y = 0; y < top; ++y) add(0, y, 1, 0);
    for (Cell* cell : m_outterRingCells) {
        cell->IsOutterRingCell = true;
        if (cell->Dead()) m_outterRingDeadCells.push_back(cell);
    }
}

Board::LandHealth Board::GetLandHealthStats() const {
    LandHealth land;
    for (int x = 0; x < m_widthInCells; ++x)
        for (int y = 0; y < m_heightInCells; ++y) {
            if (m_fogMap->FoggedAt(x, y)) {
                ++land.fogged;
                if (m_mapData->GetTile(MapTileLayerID::Ground, x, y)) ++land.unhealed;
            } else if (const Cell* cell = m_cells[Index(x, y)]) {
                ++(cell->Dead() ? land.unhealed : land.healed);
            }
        }
    return land;
}

bool Board::IsAllLandHealed_ExcludingFoggedPremium() const {
    return !HasDeadCells() && std::all_of(m_fogMap->FogAreas().begin(), m_fogMap->FogAreas().end(),
                                          [](const auto& area) { return area.second->IsAnyPremiumType(); });
}

Board::Cells Board::GetDeadCellsClosestTo(engine::Vec2 start, int count, DeadCellSearchID type) const {
    Cells closest;
    for (Cell* cell : DeadCells())
        if (type == DeadCellSearchID::Any || cell->DeathComponent()->NeedsMoreHealing())
            closest.push_back(cell);
    const auto squaredDistance = [start](const Cell* cell) {
        const engine::Vec2 way = cell->Center() - start;
        return way.x * way.x + way.y * way.y;
    };
    std::stable_sort(closest.begin(), closest.end(),
                     [&](const Cell* a, const Cell* b) { return squaredDistance(a) < squaredDistance(b); });
    if (int(closest.size()) > count) closest.resize(std::size_t(std::max(count, 0)));
    return closest;
}

// One effect for each tile that is missing below the limit: they pile up as the level dies.
std::string Board::LevelDyingParticleKey() const {
    return "levelDyingParticles" + std::to_string(LivingCells().size());
}

void Board::TryAddLevelDyingVFX() const {
    if (int(LivingCells().size()) <= k_tilesLeftAtWhichToAddLevelDyingVFX)
        ParticleManager::AddLoopedParticlesAt(k_levelDyingParticles, CentralParticleLocator(),
                                              LevelDyingParticleKey());
}
void Board::TryRemoveLevelDyingVFX() const {
    if (int(LivingCells().size()) <= k_tilesLeftAtWhichToAddLevelDyingVFX)
        ParticleManager::RemoveLoopedParticlesFrom(k_levelDyingParticles, LevelDyingParticleKey(), false);
}

// For developers.

static const DebugCommand s_deadPoints("Board: LogTotalDeadTilePoints", [](const std::string&) {
    int points = 0;
    if (Board::Exists())
        for (const Cell* cell : Board::Instance()->DeadCells())
            points += cell->DeathComponent()->GetDeadLevel().HP;
    engine::Log::Info("Death Count: " + std::to_string(points));
});

static const DebugCommand s_keyholes("Board: DEBUG_DumpKeyholeState", [](const std::string&) {
    if (!Board::Exists()) return;
    for (const Cell* cell : Board::Instance()->AllCells())
        if (cell->IsLockedKeyhole() && !cell->KeyObjectSilhoutte)
            ErrorReporting::RecordException(
                "KeyholeException", "A locked keyhole was loaded with no object as silhouette.",
                {{"cell", cell->ToString()},
                 {"prefab_name",
                  cell->KeyObjectDefinition ? cell->KeyObjectDefinition->PrefabName : cell->UnknownKeyName}});
});

} // namespace game
