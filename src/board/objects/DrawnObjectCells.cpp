// The cells that a board object takes, and where others send it.

#include "board/PlaceRules.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Movement.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/ObjectMarks.h"
#include "board/objects/merge/Merging.h"
#include "data/Globals.h"
#include "engine/object/Template.h"
#include "ui/GuiManager.h"

namespace game {

// --- Taking cells ---

void DrawnObject::OccupyMetaCell(const MetaCell& newMetaCell, bool useOverlappingSlot) {
    if (!RequiresCellPlacement() || !newMetaCell) {
        GuiManager::ErrorMessage(ToString() + " can't take cells, or there are none.");
        return;
    }
    // The target is set even if the object already holds these cells, so that an earlier
    // destination doesn't linger after the return below.
    m_targetMetaCell = newMetaCell;
    if (newMetaCell == m_metaCell && newMetaCell.IsFullyOccupiedBy(this, true)) return;
    VacateMetaCell();
    // VacateMetaCell() may just have cleared the target, when it equalled the old cells, so it is
    // set again here along with m_metaCell.
    m_metaCell = m_targetMetaCell = newMetaCell;
    if (useOverlappingSlot)
        newMetaCell.SetOverlapOccupant(*this);
    else
        newMetaCell.SetOccupant(*this);
    TryRemoveDeathComponents(); // land that died below the player's hand stays behind
    if (m_movement->CountsMoodPoints()) BoardHooks::TookCells()(*this);
}

// Does nothing off the grid, so it may be called at any time.
void DrawnObject::VacateMetaCell() {
    if (!m_metaCell) return;
    // The hook runs while m_metaCell still names the old cells; after the exchange below it
    // couldn't tell which room is meant.
    if (m_movement->CountsMoodPoints()) BoardHooks::LeavesCells()(*this); // of the room that it leaves
    if (m_targetMetaCell == m_metaCell) m_targetMetaCell = {};
    // m_metaCell is emptied before Vacate() runs, so whatever looks at the object during that call
    // finds it off the grid already.
    std::exchange(m_metaCell, {}).Vacate(*this);
}

// --- Heading for cells ---

void DrawnObject::UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool createGreenArrowFeedback) {
    if (!IsInASelectableState()) return; // a merge took it out of the player's hand
    // No cells under the finger means that whatever was pushed aside may return. The same target
    // as before changes nothing, so this can be called over and over during a drag.
    if (!newTargetCell)
        m_movement->ReleasePushed();
    else if (newTargetCell != m_targetMetaCell)
        m_movement->HeadFor(newTargetCell, createGreenArrowFeedback);
}

void DrawnObject::TrySwitchToSwooping() {
    // Other states stay as they are, so a merge or a carrier that holds the object isn't
    // interrupted.
    if (m_matchState == MatchStateID::Idle || m_matchState == MatchStateID::PostSwoopStillSelected)
        SetMatchState(MatchStateID::SwoopingToCell);
}

void DrawnObject::SwoopToCell_ForceComplete() {
    m_movement->Land();
}
void DrawnObject::OnCloudIsleTargetConsumed() {
    m_movement->ReleasePushed();
}

void DrawnObject::SwoopOffGridTo(float x, float y, bool showGreenArrow, bool userDirected) {
    m_movement->HeadOffGridFor({x, y}, userDirected);
    if (showGreenArrow) m_marks->PointAt({x, y});
}

void DrawnObject::SwoopToFreeMetaCell() {
    Globals::MoveDropToFreeMetaCell(*this, ObjectPlacementMoveTypeID::Swoop);
}

void DrawnObject::RemoveGreenArrow() {
    m_marks->StopPointing();
}

bool DrawnObject::TrySwapObjectWith_OrMatchOverlap(DrawnObject& other) {
    // Both must stand on cells and be draggable; a sticky cell or dead land under either one rules
    // out the swap.
    if (&other == this || !m_metaCell || !other.m_metaCell || !IsInADraggableState() ||
        !other.IsInADraggableState())
        return false;
    // A merge takes precedence over a swap. It needs the same kind or a fitting category, and
    // cells that this object may share with their occupant.
    if ((other.Definition == Definition || IsValidInputCategoryMatch(other)) &&
        other.m_metaCell.CanBeOverlapOccupiedBy(*this)) {
        m_merging->FindPartnersAround(other.m_metaCell);
        if (EnoughMatchPartners()) {
            m_movement->HeadFor(other.m_metaCell, true);
            return true;
        }
        // The partners found for the failed merge are let go before the swap, which would
        // otherwise go ahead with them still attached.
        ClearMatchPartners();
    }
    return m_movement->SwapCellsWith(other);
}

void DrawnObject::TryFlyToUIAtScreenLocation(engine::Object* uiTarget, std::function<void()> hitUICallback) {
    // IsInAKillableState() lets Dying, Keyhole and ReservedByEnemy through, hence the extra tests.
    // On a refusal the callback is dropped without being run, so a caller can't count on it to
    // hand out a reward.
    if (!IsInAKillableState() || m_matchState == MatchStateID::ReservedByEnemy ||
        m_matchState == MatchStateID::Dying || m_matchState == MatchStateID::Keyhole)
        return;
    m_movement->FlyInto(uiTarget, std::move(hitUICallback));
    engine::Template::CreateAt("ItemTrailFX", DrawnObjectPosition(), m_localPositionAnimTarget);
}

} // namespace game
