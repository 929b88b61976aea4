// Selecting, dragging and dropping board objects.

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"

namespace game {

void DrawnObject::Select() {
    m_selected = true;
}
void DrawnObject::Deselect() {
    m_selected = false;
}
void DrawnObject::Tapped() {
    PENDING("tapping board objects");
}
void DrawnObject::DoubleTapped() {}
void DrawnObject::StartingDrag() {
    PENDING("dragging board objects");
}
bool DrawnObject::Dragging_CanBeMovedMOM(bool) const {
    return true;
}
void DrawnObject::OnDrag(engine::Vec2) {}
void DrawnObject::PlayerDroppedFromDrag() {}
void DrawnObject::OnCloudIsleTargetConsumed() {}
void DrawnObject::HideDropTargetHighlightAndInfo() {}
void DrawnObject::RemoveHighlight() {
    Destroy(m_highlight.Get());
}
void DrawnObject::RemoveGreenArrow() {
    if (m_greenDownArrow) m_greenDownArrow->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

void DrawnObject::UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool, bool, bool) {
    m_targetMetaCell = newTargetCell;
}
void DrawnObject::TrySwitchToSwooping() {
    if (m_matchState == MatchStateID::Idle || m_matchState == MatchStateID::PostSwoopStillSelected)
        SetMatchState(MatchStateID::SwoopingToCell);
}
void DrawnObject::SwoopToCell_ForceComplete() {
    if (!m_targetMetaCell) return;
    SetRootPosition(m_targetMetaCell.Center());
    SetMatchState(MatchStateID::Idle);
}
void DrawnObject::SwoopOffGridTo(float x, float y, bool, bool userDirected) {
    m_offGridSwoopTarget = {x, y};
    m_userDirectedOffGridSwoop = userDirected;
    SetMatchState(MatchStateID::SwoopingToOffGridLocation);
}
void DrawnObject::SwoopToFreeMetaCell() {
    if (Definition->KeepAtBirthPoint) return;
    Board& board = *Board::Instance();
    if (!RequiresCellPlacement()) {
        const engine::Vec2 place =
            board.GetEmptyWorldPointNear(Position2D(), -1, CellProximitySearchTypeID::PreferCloser, false);
        return SwoopOffGridTo(place.x, place.y, false, false);
    }
    const MetaCell place = board.GetMetaCellNear(
        Position2D(), {.width = Definition->WidthInTiles, .height = Definition->HeightInTiles});
    if (!place) return;
    OccupyMetaCell(place);
    TrySwitchToSwooping();
}
bool DrawnObject::TrySwapObjectWith_OrMatchOverlap(DrawnObject&) {
    return false;
}

} // namespace game
