#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "levels/fog/FogGroupID.h"

#include <array>
#include <string>
#include <unordered_set>
#include <vector>

namespace engine {
class Object;
class Renderer;
} // namespace engine

namespace game {

class Board;
class Component_FilledWithDeath;
class Component_FogArea;
class Component_KeyObject;
class Component_ProgressMeter;
class DrawnObject;
class MatchObjectDefinition;
struct SaveData_Cell;
struct TiledTile;

// One ground tile of the grid. It holds one object, and a second one that was dropped onto a like one to
// merge.
class Cell : public engine::Component {
    COMPONENT(Cell, engine::Component)

public:
    using Partners = std::vector<engine::Ref<DrawnObject>>;

    // Set in templates.
    engine::Ref<engine::Object> VerticalFaceLocator; // the rock face hangs here; none means no face
    std::string VerticalFacePrefabOverride;
    std::vector<engine::Ref<engine::Object>> TuftLocators; // up, right, down, left
    std::vector<std::string> TuftPrefabs;                  // in the same order
    bool IsSticky = false;                                 // objects that stand here can't be dragged
    bool IsDecor = false;                                  // never takes objects and never counts as land
    FIELDS(Cell, VerticalFaceLocator, VerticalFacePrefabOverride, TuftLocators, TuftPrefabs, IsSticky,
           IsDecor)

    void Tick() override;

    void Initialize(Board& board, int xIndex, int yIndex, const TiledTile& tile);

    int XIndex() const { return m_xIndex; }
    int YIndex() const { return m_yIndex; }
    std::size_t Square() const;  // index among the board's squares
    engine::Vec2 Center() const; // in the world
    float X() const { return Center().x; }
    float Y() const { return Center().y; }
    engine::Renderer* Renderer() const;
    std::string UniqueCellID() const;
    std::string ToString() const;
    bool ContainsPoint(engine::Vec3 worldPoint) const;

    // Null at the edge of the land.
    Cell* Left() const { return m_left; }
    Cell* Right() const { return m_right; }
    Cell* Up() const { return m_up; }
    Cell* Down() const { return m_down; }

    // Occupants. MetaCell sets and clears them, for all cells that an object covers.
    DrawnObject* Occupant() const { return m_occupant; }
    DrawnObject* OverlapOccupant() const { return m_overlapOccupant; }
    bool Occupied() const { return bool(m_occupant); }
    bool OverlapOccupied() const { return bool(m_overlapOccupant); }
    bool EmptyAndAlive() const { return !Occupied() && !m_deathComponent && !IsDecor; }
    bool CanBeOccupiedBy(const DrawnObject& object) const;
    bool CanBeOverlapOccupiedBy(const DrawnObject& object) const;
    bool OccupantsCanBePushedOutAndOccupiedBy(const DrawnObject& pusher) const;
    bool OccupantsCanConsume(const DrawnObject& pusher) const; // a wishing well that takes it
    bool TryOccupantConsume(DrawnObject& pusher);
    bool SetOccupant(DrawnObject& object);
    bool SetOverlapOccupant(DrawnObject& object);
    void ClearOccupant();
    void ClearOverlapOccupant();

    // Finding partners for a merge.
    void RecursiveFindMatches(const MatchObjectDefinition& definition, Partners& partners,
                              DrawnObject& requestor);
    void RecursiveFindMatches_NoReservation(const MatchObjectDefinition& definition, Partners& partners,
                                            DrawnObject& requestor,
                                            std::unordered_set<const Cell*>& cellsChecked);
    // Among objects that hover over the cells; Board::UpdateOffGridMatchLocations sorts them in first.
    void FindAvailableMatchesFor_OffGrid(DrawnObject& master, Partners& partners,
                                         DrawnObject& requesterToIgnore);
    void ClearOffGridMatchObjects() { m_offGridMatchObjects.clear(); }
    void AddOffGridMatchObject(DrawnObject& object);
    std::vector<DrawnObject*> GetOffGridObjectsAboveMe() const;

    void HighlightRed();
    void Unhighlight();
    bool HighlightedRed() const;

    // The keyhole of a fog area: only its key may stand here until it is unlocked.
    bool IsKeyhole = false;
    bool IsUnlocked = false;
    FogGroupID KeyedFogGroupId = FogGroupID::NONE;
    const MatchObjectDefinition* KeyObjectDefinition = nullptr;
    std::string UnknownKeyName; // saved by a version that had that kind
    engine::Ref<Component_KeyObject> KeyObjectSilhoutte;
    bool IsLockedKeyhole() const { return IsKeyhole && !IsUnlocked; }
    void TryRemovePendingKeyholeParticles();

    FogGroupID FogGroup() const;
    bool Fogged() const { return FogGroup() != FogGroupID::NONE; }
    Component_FogArea* FogArea() const;

    // Dead land.
    bool Dead() const;
    Component_FilledWithDeath* DeathComponent() const { return m_deathComponent; }
    void AddDeadeningProgress(float percentTowardDead, int maxPossibleDeadLevel); // 1 is dead
    void MakeDead(int deadLevel);
    void FakeDead(int deadLevel); // looks dead, for good, and counts as decoration
    void TryInstantHeal();
    bool TryInfiniteHeal();
    bool TryInfiniteHealNeighbors();
    bool HasAnyLivingNeighbors() const;
    bool HasAnyEmptyAdjacentLivingCells() const;
    bool IsOutterRingCell = false;

    // Of the points for a tile that heals because its object was pulled off.
    static float k_pointMultiplierForHealingDeadTileByPullingObjectFromIt;

    SaveData_Cell GetSaveDataObject() const;
    void InitFromLoadedData(const SaveData_Cell& data);

private:
    friend class Board; // links neighbours and keeps its lists in step

    std::array<Cell*, 4> Neighbours() const { return {m_left, m_right, m_up, m_down}; }
    bool IsLockedFor(const DrawnObject& object) const;
    bool HoldsMatchFor(const MatchObjectDefinition& definition, DrawnObject& requestor) const;
    bool CheckForOffGridMatchPartners(DrawnObject& master, Partners& partners,
                                      DrawnObject& requesterToIgnore);
    void RecursiveFindMatches_OffGridAround(DrawnObject& master, Partners& partners,
                                            DrawnObject& requesterToIgnore);
    void TryKeyholeEffects(const DrawnObject& object);

    void InitWallsAndTufts();
    bool InitWalls();
    bool InitTufts();

    void CellReturnedToLife();
    void TryShowDeadeningMeter();
    void TryDestroyDeadeningMeter();

    int m_xIndex = 0, m_yIndex = 0;
    engine::Ref<DrawnObject> m_occupant, m_overlapOccupant;
    engine::Ref<Component_FilledWithDeath> m_deathComponent;
    Board* m_board = nullptr;
    Cell *m_left = nullptr, *m_right = nullptr, *m_up = nullptr, *m_down = nullptr;

    mutable engine::Ref<engine::Renderer> m_renderer; // looked up when first asked for
    Partners m_offGridMatchObjects;
    engine::Ref<engine::Object> m_redHighlight, m_wall, m_pendingPlacementParticles;
    std::array<engine::Ref<engine::Object>, 4> m_tufts;
    engine::Ref<Component_ProgressMeter> m_deadeningMeter;
    float m_deadeningMeterSecondsLeft = 0;
    float m_deadeningProgressPercent = 0; // kept when the tile dies or heals
};

} // namespace game
