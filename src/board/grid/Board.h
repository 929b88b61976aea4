#pragma once

#include "board/grid/CellList.h"
#include "board/grid/MetaCell.h"
#include "engine/base/Enum.h"
#include "framework/infra/Singleton.h"
#include "levels/data/MapTileLayerID.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Object;
}

namespace game {

class Cell;
class Component_FilledWithDeath;
class DrawnObject;
class FogMap;
class Level;
class MapData;
class MatchObjectDefinition;
struct IntCoordinate2D;
struct SaveData_Board;
struct SaveData_DrawnObject;
struct TiledTile;

ENUM(CellProximitySearchTypeID, int,
     RandomFromAll = 0, // any candidate within the radius
     PreferCloser)      // one of the nearest ring that has any
ENUM(CellAdjacencySearchTypeID, int,
     PreferAdjacent = 0, // those in line with the start, when there are any
     AllowAll)
// Which faults of a rectangle are reported.
ENUM(OOBErrorTypeID, int, SuppressErrors = 0, ShowIfLowerLeftAnchorIsOOB, ShowIfAnyOOB, ShowIfOverNullCell)
ENUM(DeadCellSearchID, int, Any = 0, NeedsHealing)

// The grid that everything in a level stands on.
//
// Cell (x, y) covers the grid points from (x, y) to (x + 1, y + 1). Columns run to the right and slightly up
// the screen, rows to the left and up. A square without land, or under fog, has no cell.
class Board : public Singleton<Board> {
    COMPONENT(Board, engine::Component)

public:
    // Between the grid and the world. Single precision throughout, so a joint may come back just below
    // itself.
    static constexpr float A = 1.202107f, B = -0.49975f, C = 0.261094f, D = 0.60745f;
    static constexpr float AD_minus_BC = A * D - B * C;
    static constexpr engine::Vec2 MapGridToWorld(engine::Vec2 grid) {
        return {B * grid.y + A * grid.x, D * grid.y + C * grid.x};
    }
    static constexpr engine::Vec2 MapGridToWorld(float x, float y) { return MapGridToWorld({x, y}); }
    static constexpr engine::Vec2 MapWorldToGrid(engine::Vec2 world) {
        return {(D * world.x - B * world.y) / AD_minus_BC, (A * world.y - C * world.x) / AD_minus_BC};
    }
    static constexpr engine::Vec2 MapWorldToGrid(float x, float y) { return MapWorldToGrid({x, y}); }

    engine::Vec2 WorldOffset; // of the land's box, set in the template
    FIELDS(Board, WorldOffset)

    // Loading.
    Board();
    ~Board() override;
    void LoadNewBoard(Level& owner, std::unique_ptr<const MapData> map);
    // Without a level, only to be looked at.
    void ShowLand(std::unique_ptr<const MapData> map, const SaveData_Board& saved);
    // For the camp's additional land: one layer of a map that is no larger than the board.
    void AdditivelyAddBoardLayerFromData(MapTileLayerID layer, const MapData& map);
    void SetAllCellDirectionalLinks();
    void LoadCellDuringGameplay_Unfogged(int x, int y);
    // The other squares of the large object whose corner is here; none for small ones.
    std::vector<IntCoordinate2D> Fog_PreLoadCellEntity_GetDependentCellCoords(int x, int y) const;
    SaveData_Board GetSaveDataObject() const;
    // Saved objects that couldn't be made again. Whoever saves the level writes them back.
    const std::vector<SaveData_DrawnObject>& ObjectsThatFailedToLoad() const {
        return m_objectsThatFailedToLoad;
    }
    bool LoadedFromSave() const; // true while a saved level loads
    bool PlayObjectAppearAnimsOnLoad() const { return m_totalCellCount < 151; }

    // The grid.
    int WidthInCells() const { return m_widthInCells; }
    int HeightInCells() const { return m_heightInCells; }
    bool InBounds(int x, int y, bool alsoCheckForNullInternalCells) const {
        return x >= 0 && y >= 0 && x < m_widthInCells && y < m_heightInCells &&
               !(alsoCheckForNullInternalCells && OverNullCell(x, y));
    }
    bool InBounds(engine::Vec2 grid, bool alsoCheckForNullInternalCells) const {
        return grid.x >= 0 && grid.y >= 0 &&
               InBounds(int(grid.x), int(grid.y), alsoCheckForNullInternalCells);
    }
    bool InBounds_WorldSpace(engine::Vec2 world, bool alsoCheckForNullInternalCells) const {
        return InBounds(MapWorldToGrid(world), alsoCheckForNullInternalCells);
    }
    bool InWideBounds_WorldSpace(engine::Vec3 world) const {
        return m_boundsWideForOffGridObjects.Contains(world);
    }
    bool OverNullCell(int x, int y) const { return !m_cells[Index(x, y)]; } // inside the grid only
    Cell* GetCell(int x, int y) const { return InBounds(x, y, false) ? m_cells[Index(x, y)] : nullptr; }
    Cell* GetCell(engine::Vec2 world) const;
    const engine::Bounds& WorldBounds() const { return m_bounds; }
    engine::Vec2 Center() const { return m_bounds.Center().XY() + WorldOffset; }
    engine::Vec3 CentralParticleLocator() const { return engine::Vec3(Center(), -5); }
    static engine::Object* InWorldUIRoot(); // parent of bars and labels in the world

    // Land. Decoration is on none of these lists.
    using Cells = std::vector<Cell*>;
    const Cells& AllCells() const { return m_allCells.Cells(); }
    const Cells& LivingCells() const { return m_livingCells.Cells(); }
    const Cells& DeadCells() const { return m_deadCells.Cells(); }
    const Cells& EmptyCells() const { return m_emptyCells.Cells(); }
    const Cells& EmptyLivingCells() const { return m_emptyLivingCells.Cells(); }
    const Cells& OutterRingCells() const { return m_outterRingCells; }
    const Cells& OutterRingDeadCells() const { return m_outterRingDeadCells; }
    bool HasDeadCells() const { return !DeadCells().empty(); }
    int TotalGroundCells() const { return m_totalGroundCells; } // with those under fog
    int TotalLivingCells() const { return m_totalLivingCells; } // by the map
    struct LandHealth {
        int unhealed = 0, healed = 0, fogged = 0;
    };
    LandHealth GetLandHealthStats() const;
    int GetHealedCellCount() const { return GetLandHealthStats().healed; }
    int GetInitialHealedCellCount() const { return m_initialHealedCellCount; }
    bool IsAllLandHealed_ExcludingFoggedPremium() const;
    // Nearest first.
    Cells GetDeadCellsClosestTo(engine::Vec2 start, int count, DeadCellSearchID type) const;
    Component_FilledWithDeath& AddDeathComponentToCell(Cell& cell); // not set up yet
    static int k_tilesLeftAtWhichToAddLevelDyingVFX;

    // Free places. A negative radius reaches to the edge. Nothing found gives none.
    Cell* GetCellNear(engine::Vec2 world) const; // the nearest, free or not
    int MaxCellCountToEdgeOfBoardFrom(const Cell& start) const;
    Cells GetCellRing(const Cell& center, int radius) const;
    Cell* GetEmptyCellNear(engine::Vec2 world, int searchCellRadius, CellProximitySearchTypeID searchType,
                           bool allowDeadCells) const;
    engine::Vec2 GetEmptyWorldPointNear(engine::Vec2 world, int searchCellRadius,
                                        CellProximitySearchTypeID searchType, bool allowDeadCells) const;
    Cell* GetRandomEmptyCell() const;
    Cell* GetRandomEmptyLivingCell() const;
    Cell* GetRandomLivingCell(bool preferEmpty) const;

    bool WouldMetaCellBeOutOfBounds_OrOverNullCell(int x, int y, int width, int height,
                                                   OOBErrorTypeID errorType,
                                                   const std::string& name = {}) const;
    MetaCell GetMetaCell(int x, int y, int width, int height, OOBErrorTypeID errorType) const;
    MetaCell GetMetaCell_CenteredOn(engine::Vec2 world, int width, int height,
                                    bool errorIfOverNullCell) const;
    MetaCell GetMetaCell_CenteredOn(engine::Vec2 world, const DrawnObject& forObject,
                                    bool errorIfOverNullCell) const;
    MetaCell GetClosestMetaCellToScreenCenter() const;

    // What a free rectangle may cover, and which of several is taken.
    struct MetaCellSearch {
        int width = 1, height = 1;
        int radius = -1;
        CellProximitySearchTypeID proximity = CellProximitySearchTypeID::PreferCloser;
        CellAdjacencySearchTypeID adjacency = CellAdjacencySearchTypeID::AllowAll;
        bool allowOverlapOfCenter = true; // with the rectangle from which the search starts
        bool allowOccupied = false, allowDead = false, allowSticky = true;
    };
    std::vector<MetaCell> GetMetaCellRing(const MetaCell& around, int radius,
                                          const MetaCellSearch& search) const;
    MetaCell GetMetaCellNear(const MetaCell& around, const MetaCellSearch& search) const;
    MetaCell GetMetaCellNear(engine::Vec2 world, const MetaCellSearch& search) const;

    bool BoardTooFullFor(const MatchObjectDefinition& definition) const;
    bool BoardTooFullForBeingToMakeNewObjects() const { return EmptyLivingCells().size() < 6; }
    bool BoardTooFullForBeingToHarvest() const { return EmptyLivingCells().size() < 4; }

    // Objects and points.
    std::vector<MetaCell> GetMetaCellsWithOccupantOfType(const MatchObjectDefinition& definition,
                                                         bool allowDeadCells) const;
    // With a bias of 0 or more, only those nearest to that place in the chain.
    std::vector<MetaCell> GetMetaCellsWithOccupantOfSameChainAs(const std::string& chain,
                                                                int chainIndexToBiasToward,
                                                                bool allowDeadCells) const;
    void UpdateOffGridMatchLocations(const std::vector<DrawnObject*>& objectsOfType);
    Cells GetAdjacentCells(const MetaCell& metaCell) const; // the ring that touches it
    engine::Vec2 GetRandomOffGridPosition(float randomRadius) const;
    engine::Vec2 GetRandomPointOnInternalGridJoint() const;
    std::optional<engine::Vec2> TryGetRandomPointInZone(int zone) const;
    int GetZoneIdFromCellCoordinates(int x, int y) const; // 0 is none
    bool IsZoneUnfogged(int zone) const;

    Level& OwnerLevel() const { return *m_ownerLevel; }
    const MapData& Map() const { return *m_mapData; }
    FogMap* Fog() const { return m_fogMap.get(); }
    const std::vector<std::string>& LevelEggPrefabNames() const { return m_levelEggPrefabNames; }
    bool CellHadSaveDataWithLastLoad(int x, int y) const { return m_cellsWithSaveData[Index(x, y)]; }

private:
    friend class Cell;     // moves itself between the lists of land
    friend class MetaCell; // walks its cells

    void MoveToLivingCells(Cell& cell);
    Cell* GetFirstCellInLine(int x, int y, int xStep, int yStep) const;
    void FindOutterRing();
    std::string LevelDyingParticleKey() const;
    void TryAddLevelDyingVFX() const;
    void TryRemoveLevelDyingVFX() const;

    template <class Visit> void ForEachSquareOfRing(const Cell& center, int radius, Visit visit) const;
    template <class Test>
    std::vector<MetaCell> GetMetaCellsWithOccupant(bool allowDeadCells, Test test) const;
    void AddMetaCellRing(std::vector<MetaCell>& ring, const MetaCell& around, int radius,
                         const MetaCellSearch& search) const;

    void LockInBounds();
    void LoadBoardLayerFromData(MapTileLayerID layer, bool skipCellsAlreadyLoadedFromSave);
    void BeginWith(std::unique_ptr<const MapData> map, const SaveData_Board* saved);
    void SurveySavedCells(const SaveData_Board& saved);
    void LoadFromSave_DeathLayer(const SaveData_Board& board);
    void LoadFromSave_EntitiesLayer();
    void SendKeysOnTheirWay();
    bool LoadFromSave_EntitiesLayer_SingleEntity(const SaveData_DrawnObject& saved);
    void LoadCellFromMapData(const TiledTile* tile, int x, int y, MapTileLayerID layer);
    void CreateCell(const TiledTile& tile, int x, int y);
    void LoadDeath(const TiledTile& tile, int x, int y);
    void LoadEntity(const TiledTile& tile, int x, int y);
    void GatherEggDataFromMapEntitiesLayer();
    void SetCellDirectionalLinks(int x, int y);
    void SetCameraPositionIfNecessary();

    std::size_t Index(int x, int y) const {
        return std::size_t(x) * std::size_t(m_heightInCells) + std::size_t(y);
    }

    int m_widthInCells = 0, m_heightInCells = 0;
    Cells m_cells; // column by column; null where there is none
    CellList m_allCells, m_livingCells, m_deadCells, m_emptyCells, m_emptyLivingCells;
    Cells m_outterRingCells, m_outterRingDeadCells;
    Cells m_cellsWithOffGridMatchObjects; // since the latest search
    int m_totalCellCount = 0, m_totalGroundCells = 0, m_totalLivingCells = 0, m_initialHealedCellCount = 0;
    engine::Bounds m_bounds, m_boundsWideForOffGridObjects;

    Level* m_ownerLevel = nullptr;
    std::unique_ptr<const MapData> m_mapData;
    std::unique_ptr<FogMap> m_fogMap;
    std::vector<bool> m_cellsWithSaveData;
    std::vector<SaveData_DrawnObject> m_objectsThatFailedToLoad;
    std::vector<std::string> m_levelEggPrefabNames;
    bool m_cameraLocationFoundInMapFile = false;
};

} // namespace game
