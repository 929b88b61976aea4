#pragma once

#include "board/grid/MetaCell.h"
#include "engine/base/Enum.h"
#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace game {

class Cell;
class MatchObjectDefinition;
struct SaveData_DrawnObject;

ENUM(MatchStateID, int, Idle = 0, BeingCarried, SwoopingToCell, SwoopingToOffGridLocation, PostSwoopStillSelected,
     ReservedForMatch, ReservedForMatchRecheck, ReservedByEnemy, Matching, FlyingToUI, Dying, Death, Icon, Keyhole,
     DrawOnly)

// An object on the board, or one that is drawn like it.
class DrawnObject : public engine::Component {
    COMPONENT(DrawnObject, engine::Component)

public:
    const MatchObjectDefinition* Definition = nullptr;
    MetaCell m_metaCell, m_targetMetaCell; // the cells that it takes, and those that it heads for
    bool m_userDirectedOnGridSwoop = false;
    bool m_cloudIsleTarget = false;
    bool MakeImmuneToDeathOnCreation = false;
    bool CreatedDuringFreshMapLoad = false;

    static std::vector<DrawnObject*> OffGridObjects;

    // The root stands on the board; the drawn body may move about it.
    engine::Object* Root() const;
    float X() const;
    float Y() const;
    engine::Vec2 Position2D() const { return {X(), Y()}; }
    engine::Vec3 DrawnCenter() const;
    void SetRootPosition(float x, float y);
    std::string ToString() const;
    std::uint64_t GUID() const { return m_guid; }

    // States.
    MatchStateID State() const { return m_matchState; }
    bool IsDying() const { return m_matchState == MatchStateID::Dying || m_matchState == MatchStateID::Death; }
    bool IsFlyingToUI() const { return m_matchState == MatchStateID::FlyingToUI; }
    bool IsInASelectableState() const;
    bool IsInADraggableState() const;
    bool RequiresCellPlacement() const;
    bool IsAMonster() const;
    bool IsAnEnemy() const;

    // The finger.
    virtual void Select();
    virtual void Deselect();
    virtual void Tapped();
    virtual void DoubleTapped();
    void StartingDrag();
    bool Dragging_CanBeMovedMOM(bool inBoard) const;
    void OnDrag(engine::Vec2 delta);
    void PlayerDroppedFromDrag();
    void OnCloudIsleTargetConsumed();

    // Places.
    void OccupyMetaCell(const MetaCell& newMetaCell, bool useOverlappingSlot = false);
    void VacateMetaCell();
    void UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool createGreenArrowFeedback = false,
                                     bool expectCurrentTargetMetaCellToBeNull = false,
                                     bool forceOccupyNewTargetImmediately = false);
    void SwoopOffGridTo(float x, float y, bool showGreenArrow, bool userDirected);
    bool TrySwapObjectWith_OrMatchOverlap(DrawnObject& other);
    void MoveOffGridObjInBoundsIfNeeded();

    // From a save record. Null when it can't be made.
    static DrawnObject* LoadFromSave_Entity(const SaveData_DrawnObject& saved, bool droppedFromInstanceLoot);

    // Merging.
    bool IsValidInputCategoryMatch(const DrawnObject& occupant) const; // of this one's recipe
    virtual bool TryClaimForMatch(DrawnObject& requester);

    // Dead land under it.
    void TryAddDeathComponents();
    void TryRemoveDeathComponents();
    void NeighborCellJustRevived(Cell& cell);

private:
    std::uint64_t m_guid = 0;
    MatchStateID m_matchState = MatchStateID::Idle;
};

} // namespace game
