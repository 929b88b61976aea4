// The cells that a board object takes, those it heads for, and who must give way.

#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/MatchObjectDefinition.h"
#include "board/objects/ObjectMarks.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/merge/Merging.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/PlaceRules.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

using engine::Vec2;

// --- Taking cells ---

void DrawnObject::OccupyMetaCell(const MetaCell& newMetaCell, bool useOverlappingSlot) {
    if (!RequiresCellPlacement() || !newMetaCell) {
        GuiManager::ErrorMessage(ToString() + " can't take cells, or there are none.");
        return;
    }
    m_targetMetaCell = newMetaCell;
    if (newMetaCell == m_metaCell && newMetaCell.IsFullyOccupiedBy(this, true)) return;
    VacateMetaCell();
    m_metaCell = m_targetMetaCell = newMetaCell;
    if (useOverlappingSlot)
        newMetaCell.SetOverlapOccupant(*this);
    else
        newMetaCell.SetOccupant(*this);
    if (ShouldCountMoodPoints()) BoardHooks::TookCells()(*this);
}

void DrawnObject::VacateMetaCell() {
    if (!m_metaCell) return;
    if (ShouldCountMoodPoints()) BoardHooks::LeavesCells()(*this); // of the room that it leaves
    if (m_targetMetaCell == m_metaCell) m_targetMetaCell = {};
    std::exchange(m_metaCell, {}).Vacate(*this);
}

bool DrawnObject::ShouldCountMoodPoints() const {
    return PlaceRules::Here().countsMoodPoints && HasSavablePosition() && Definition->HasMoodPoints();
}

void DrawnObject::TellMoveBetweenRooms(const MetaCell& from) const {
    if (!ShouldCountMoodPoints() || !from || Game::GameState() != GameStateID::InLevel) return;
    BoardHooks::Moved()(*this, from.Center());
}

MetaCell DrawnObject::FreePlaceNear(const MetaCell& around, int radius) const {
    return Board::Instance()->GetMetaCellNear(around,
                                              {.width = Definition->WidthInTiles,
                                               .height = Definition->HeightInTiles,
                                               .radius = radius,
                                               .adjacency = CellAdjacencySearchTypeID::PreferAdjacent});
}

// Land that died under it is still its place.
bool DrawnObject::CanTake(const MetaCell& target) const {
    return (target == m_metaCell && target.IsFullyOccupiedBy(this, true)) || target.CanBeOccupiedBy(*this);
}

// --- Heading for cells ---

void DrawnObject::UpdateDragOrClickTargetCell(const MetaCell& newTargetCell, bool createGreenArrowFeedback) {
    if (!IsInASelectableState()) return; // a merge took it out of the player's hand
    if (!newTargetCell)
        ClearCurrentPushList();
    else if (newTargetCell != m_targetMetaCell)
        HeadFor(newTargetCell, createGreenArrowFeedback);
}

void DrawnObject::HeadFor(const MetaCell& target, bool createGreenArrowFeedback) {
    RemoveGreenArrow();
    m_targetMetaCell.UnhighlightAnyRedCells();
    ClearMatchPartners();
    m_targetMetaCell = target;
    SetMatchState(MatchStateID::SwoopingToCell);

    if (CanTake(target)) {
        const MetaCell before = m_metaCell;
        OccupyMetaCell(target);
        TellMoveBetweenRooms(before);
        CheckForMatchPartners();
        if (createGreenArrowFeedback) m_marks->PointAt(target.Center());
        return ClearCurrentPushList();
    }
    const bool canOverlap = target.CanBeOverlapOccupiedBy(*this);
    const bool canPush = target.OccupantsCanBePushedOutAndOccupiedBy(*this);
    if (canOverlap || canPush) CheckForMatchPartners();
    if (canOverlap && EnoughMatchPartners()) {
        OccupyMetaCell(target, true);
        return ClearCurrentPushList();
    }
    if (canPush) {
        // Partners hold still. One that stands in the way must be free to give way.
        if (!target.OccupantsCanBePushedOutAndOccupiedBy(*this)) ClearMatchPartners();
        return UpdatePushListForNewTargetMetaCell();
    }
    if (!target.OccupantsCanConsume(*this)) target.HighlightRed_AnyObstructingCells(*this);
    ClearCurrentPushList();
}

void DrawnObject::TrySwitchToSwooping() {
    if (m_matchState == MatchStateID::Idle || m_matchState == MatchStateID::PostSwoopStillSelected)
        SetMatchState(MatchStateID::SwoopingToCell);
}

void DrawnObject::SwoopToCell_ForceComplete() {
    const MetaCell target = m_targetMetaCell;
    if (!target) return;
    SetRootPosition(target.Center());
    m_userDirectedOnGridSwoop = false;
    RemoveGreenArrow();

    bool landed = true;
    if (CanTake(target))
        OccupyMetaCell(target);
    else if (EnoughMatchPartners() && target.CanBeOverlapOccupiedBy(*this))
        OccupyMetaCell(target, true);
    else
        landed = false;

    if (m_selected) {
        SetMatchState(MatchStateID::PostSwoopStillSelected);
    } else if (landed) {
        SetMatchState(MatchStateID::Idle);
        if (std::exchange(m_fallsFromHand, false))
            engine::Template::CreateAt("ParticleRoot_Drop", m_root->Position());
        if (const Cell* anchor = target.Anchor(); anchor->IsKeyhole)
            CloudDungeon::UnlockCloudDungeon(anchor->KeyedFogGroupId);
        TryActivateMatch();
    } else if (!TryOccupyTargetMetaCellByPushingOccupants()) {
        InvalidPlacementDrop();
    }
}

void DrawnObject::SwoopOffGridTo(float x, float y, bool showGreenArrow, bool userDirected) {
    m_offGridSwoopTarget = {x, y};
    m_userDirectedOffGridSwoop = userDirected;
    SetMatchState(MatchStateID::SwoopingToOffGridLocation);
    if (showGreenArrow) m_marks->PointAt({x, y});
}

void DrawnObject::SwoopToFreeMetaCell() {
    Globals::MoveDropToFreeMetaCell(*this, ObjectPlacementMoveTypeID::Swoop);
}

void DrawnObject::RemoveGreenArrow() {
    m_marks->StopPointing();
}

// --- Dropped where others stand ---

bool DrawnObject::TryOccupyTargetMetaCellByPushingOccupants() {
    const MetaCell target = m_targetMetaCell;
    if (!target.OccupantsCanBePushedOutAndOccupiedBy(*this)) return false;
    std::vector<DrawnObject*> pushed = target.GetOccupants();
    std::erase(pushed, this);
    for (DrawnObject* object : pushed) object->VacateMetaCell();
    HeadFor(target);
    for (DrawnObject* object : pushed) object->FindNewPlaceNear(target);
    return true;
}

// Nothing is lost when the board is full.
void DrawnObject::FindNewPlaceNear(MetaCell formerPlace) {
    VacateMetaCell();
    if (const MetaCell place = FreePlaceNear(formerPlace)) return HeadFor(place);
    LootOrb::CreateFromInstance(*this, true);
    DestroyDrawnObject(m_deathReason);
}

void DrawnObject::InvalidPlacementDrop() {
    constexpr int k_nearby = 2;
    const bool anywhere = PlaceRules::Here().lostDropsGoAnywhere;
    const Cell* under = Board::Instance()->GetCell(Position2D());
    if (under && under->Occupied()) {
        const MetaCell& occupied = under->Occupant()->m_metaCell;
        const MetaCell beside = Board::Instance()->GetMetaCellNear(
            occupied, {.width = Definition->WidthInTiles,
                       .height = Definition->HeightInTiles,
                       .radius = anywhere ? -1 : k_nearby,
                       .adjacency = CellAdjacencySearchTypeID::PreferAdjacent,
                       .allowOverlapOfCenter = false,
                       .allowSticky = !anywhere});
        if (beside && (anywhere || beside.IsCloserToInCellRingCount(m_metaCell, occupied)))
            return HeadFor(beside);
    }
    if (m_metaCell.IsOverlapObject(this))
        FindNewPlaceNear(m_metaCell);
    else
        HeadFor(m_metaCell);
    AudioManager::PlayAt(SoundClipId::SFX_InvalidPlacement, Owner(), DrawnObjectPosition());
}

// --- Swapping ---

bool DrawnObject::TrySwapObjectWith_OrMatchOverlap(DrawnObject& other) {
    if (&other == this || !m_metaCell || !other.m_metaCell || !IsInADraggableState() ||
        !other.IsInADraggableState())
        return false;
    if (other.Definition == Definition && other.m_metaCell.CanBeOverlapOccupiedBy(*this)) {
        m_merging->FindPartnersAround(other.m_metaCell);
        if (EnoughMatchPartners()) {
            HeadFor(other.m_metaCell, true);
            return true;
        }
        ClearMatchPartners();
    }
    return SwapMetaCellsWith(other);
}

bool DrawnObject::SwapMetaCellsWith(DrawnObject& other) {
    const MetaCell mine = m_metaCell, others = other.m_metaCell;
    const bool iOverlapped = mine.IsOverlapObject(this), otherOverlapped = others.IsOverlapObject(&other);
    VacateMetaCell();
    other.VacateMetaCell();
    const MetaCell place = FreePlaceNear(others, 0);
    if (!place) {
        OccupyMetaCell(mine, iOverlapped);
        other.OccupyMetaCell(others, otherOverlapped);
        return false;
    }
    HeadFor(place, true);
    other.FindNewPlaceNear(mine);
    return true;
}

// --- Those that would give way ---

void DrawnObject::UpdatePushListForNewTargetMetaCell() {
    const std::vector<DrawnObject*> occupants = m_targetMetaCell.GetOccupants();
    const auto contains = [](const auto& list, const DrawnObject* object) {
        return std::ranges::any_of(list, [&](const DrawnObject* other) { return other == object; });
    };
    std::erase_if(m_pushList, [&](const engine::Ref<DrawnObject>& pushed) {
        if (contains(occupants, pushed)) return false;
        if (pushed) ObjectAnim::StopPushed(*pushed);
        return true;
    });
    for (DrawnObject* occupant : occupants)
        if (!contains(m_pushList, occupant)) {
            m_pushList.emplace_back(occupant);
            ObjectAnim::PlayPushed(*occupant, m_targetMetaCell);
        }
}

void DrawnObject::ClearCurrentPushList() {
    for (const auto& pushed : std::exchange(m_pushList, {}))
        if (pushed) ObjectAnim::StopPushed(*pushed);
}

} // namespace game
