/*
 * Moves a board object by gliding it to a cell, to a point off the grid or into a widget of the
 * interface; Update picks the flight by the object's state. HeadFor decides at once what the
 * target cells allow and takes them if they are free, so they are reserved during the glide. Land
 * checks again on arrival, as the board may have changed, and then settles, pushes the occupants
 * away or sends the object elsewhere. Pushed objects go through HeadFor themselves, by way of
 * FindNewPlaceNear.
 */
#include "board/objects/Movement.h"

#include "board/PlaceRules.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/ObjectMarks.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/map/CloudDungeon.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

using engine::Vec2;
using engine::Time::Delta;

static constexpr float k_shareOfWayPerFrame = 0.125f; // of a sixtieth of a second
// Without it the glide would hardly end, as each step covers just a share of what is left.
static constexpr float k_tolerance = 0.01f;

void Movement::Update() {
    switch (m_object.State()) {
    case MatchStateID::SwoopingToCell:
        return UpdateToCell();
    case MatchStateID::SwoopingToOffGridLocation:
        return UpdateOffGrid();
    case MatchStateID::FlyingToUI:
        return UpdateToInterface();
    default:
        return;
    }
}

bool Movement::CountsMoodPoints() const {
    return PlaceRules::Here().countsMoodPoints && m_object.HasSavablePosition() &&
           m_object.Definition->HasMoodPoints();
}

// --- To cells ---

void Movement::HeadFor(const MetaCell& target, bool showsArrow) {
    m_object.RemoveGreenArrow();
    // The former target must be cleared of its red cells before it is overwritten below.
    m_object.m_targetMetaCell.UnhighlightAnyRedCells();
    m_object.ClearMatchPartners();
    m_object.m_targetMetaCell = target;
    m_object.SetMatchState(MatchStateID::SwoopingToCell);

    if (CanTake(target)) {
        // A copy, because OccupyMetaCell changes the object's cells and the former place is still
        // needed after it.
        const MetaCell before = m_object.m_metaCell;
        m_object.OccupyMetaCell(target);
        TellMoveBetweenRooms(before);
        m_object.CheckForMatchPartners();
        if (showsArrow) m_object.m_marks->PointAt(target.Center());
        return ReleasePushed();
    }
    // Neither free nor its own: the object may lie over the occupants if they make a match with
    // it, or push them out. Partners are looked up first because the overlap depends on their
    // number.
    const bool canOverlap = target.CanBeOverlapOccupiedBy(m_object);
    const bool canPush = target.OccupantsCanBePushedOutAndOccupiedBy(m_object);
    if (canOverlap || canPush) m_object.CheckForMatchPartners();
    if (canOverlap && m_object.EnoughMatchPartners()) {
        m_object.OccupyMetaCell(target, true);
        return ReleasePushed();
    }
    if (canPush) {
        // Partners hold still. One that stands in the way must be free to give way.
        if (!target.OccupantsCanBePushedOutAndOccupiedBy(m_object)) m_object.ClearMatchPartners();
        // Only shows the push. The occupants keep their cells until Land calls TryPushOthersAway,
        // so the player can still move on.
        return ShowWhoGivesWay();
    }
    // Red marks a target that can't be used in any way. Occupants that would consume the object
    // are no obstacle.
    if (!target.OccupantsCanConsume(m_object)) target.HighlightRed_AnyObstructingCells(m_object);
    ReleasePushed();
}

void Movement::UpdateToCell() {
    const MetaCell& target = m_object.m_targetMetaCell;
    if (!target) {
        GuiManager::ErrorMessage(m_object.ToString() + " heads for no cell.");
        ObjectAnim::PlayHitBoundary(m_object);
        return;
    }
    const Vec2 way = target.Center() - m_object.Position2D();
    // At 60 frames a second the step is 1/8 of the remaining way: 8 units give 1, the next 7 give
    // 0.875. At 30 frames it is 1/4. A very long frame makes the step longer than the way, which
    // the check below turns into a landing instead of an overshoot.
    const Vec2 step = way * (Delta() * 60 * k_shareOfWayPerFrame);
    if (way.Length() <= step.Length() + k_tolerance)
        Land();
    else
        m_object.SetRootPosition(m_object.Position2D() + step);
}

// That three alike merge is what the player has learnt.
static void TellIfItNeverMerges(const DrawnObject& dropped) {
    const MatchObjectDefinition& kind = *dropped.Definition;
    // The tip needs a kind that can't be matched, a place that explains this, and at least three
    // objects of the kind.
    if (kind.Matchable() || !PlaceRules::Here().explainsImmovableKinds ||
        DrawnObject::GetObjectCountOfType(kind) < 3)
        return;
    const auto holdsAnother = [&](const Cell* cell) {
        return cell->Occupant() && cell->Occupant()->Definition == &kind;
    };
    if (std::ranges::any_of(Board::Instance()->GetAdjacentCells(dropped.m_metaCell), holdsAnother))
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_NonMatchingObjects);
}

void Movement::Land() {
    // A copy, since pushing others away calls HeadFor, which writes the member.
    const MetaCell target = m_object.m_targetMetaCell;
    if (!target) return;
    m_object.SetRootPosition(target.Center());
    m_object.m_userDirectedOnGridSwoop = false;
    m_object.RemoveGreenArrow();

    bool landed = true;
    // Asked afresh, because the cells may have been taken or freed since HeadFor.
    if (CanTake(target))
        m_object.OccupyMetaCell(target);
    else if (m_object.EnoughMatchPartners() && target.CanBeOverlapOccupiedBy(m_object))
        m_object.OccupyMetaCell(target, true);
    else
        landed = false;

    // While the player still holds the selection, nothing is merged, pushed or sent back, even if
    // the place is bad.
    if (m_object.Selected()) {
        m_object.SetMatchState(MatchStateID::PostSwoopStillSelected);
    } else if (landed) {
        m_object.SetMatchState(MatchStateID::Idle);
        // Clears the flag, so that the effect and the tip come once for each drop and not for
        // landings after a push.
        if (std::exchange(fallsFromHand, false)) {
            engine::Template::CreateAt("ParticleRoot_Drop", m_object.Root()->Position());
            TellIfItNeverMerges(m_object);
        }
        if (const Cell* anchor = target.Anchor(); anchor->IsKeyhole)
            CloudDungeon::UnlockCloudDungeon(anchor->KeyedFogGroupId);
        // What pushed it may have merged meanwhile, and now lie beside it.
        if (std::exchange(m_gaveWay, false) && !m_object.EnoughMatchPartners())
            m_object.CheckForMatchPartners();
        // Comes last, when the object is idle, has its cells and its partners are up to date.
        m_object.TryActivateMatch();
    } else if (!TryPushOthersAway()) {
        ReturnFromBadPlace();
    }
}

// Ends a move from wherever the object is: without a target it rests where it stands, on the
// target it lands, and elsewhere it glides on.
void Movement::Settle() {
    const MetaCell& target = m_object.m_targetMetaCell;
    if (!target) {
        m_object.SetMatchState(MatchStateID::Idle);
        m_object.TryActivateMatch();
    } else if (Distance(m_object.Position2D(), target.Center()) <= k_tolerance) {
        Land();
    } else {
        m_object.SetMatchState(MatchStateID::SwoopingToCell);
    }
}

// Land that died under it is still its place.
bool Movement::CanTake(const MetaCell& target) const {
    return (target == m_object.m_metaCell && target.IsFullyOccupiedBy(&m_object, true)) ||
           target.CanBeOccupiedBy(m_object);
}

void Movement::TellMoveBetweenRooms(const MetaCell& from) const {
    if (!CountsMoodPoints() || !from || Game::GameState() != GameStateID::InLevel) return;
    // Called after the cells have changed: the object already has its new place, and the former
    // one is passed along.
    BoardHooks::Moved()(m_object, from.Center());
}

// --- Where others stand ---

bool Movement::TryPushOthersAway() {
    const MetaCell target = m_object.m_targetMetaCell;
    if (!target.OccupantsCanBePushedOutAndOccupiedBy(m_object)) return false;
    std::vector<DrawnObject*> pushed = target.GetOccupants();
    // The object may itself be among the occupants and must not be pushed by itself.
    std::erase(pushed, &m_object);
    // All leave before HeadFor, which then finds the target free and takes it. Only after that do
    // they look for places, so none of them can settle there again.
    for (DrawnObject* object : pushed) object->VacateMetaCell();
    HeadFor(target);
    for (DrawnObject* object : pushed) {
        object->m_movement->FindNewPlaceNear(target);
        // Makes Land look for partners again if it has too few by then.
        object->m_movement->m_gaveWay = true;
    }
    return true;
}

// The place has to fit the whole object, not just one cell.
MetaCell Movement::FreePlaceNear(const MetaCell& around, int radius) const {
    return Board::Instance()->GetMetaCellNear(around,
                                              {.width = m_object.Definition->WidthInTiles,
                                               .height = m_object.Definition->HeightInTiles,
                                               .radius = radius,
                                               .adjacency = CellAdjacencySearchTypeID::PreferAdjacent});
}

// Takes the place by value: a caller may pass the object's own m_metaCell, which VacateMetaCell
// changes.
void Movement::FindNewPlaceNear(MetaCell formerPlace) {
    m_object.VacateMetaCell();
    if (const MetaCell place = FreePlaceNear(formerPlace)) return HeadFor(place);
    // With no room left the object lives on inside an orb, which is made from it before it is
    // destroyed.
    LootOrb::CreateFromInstance(m_object, true);
    m_object.DestroyDrawnObject(m_object.DeathReason());
}

void Movement::ReturnFromBadPlace() {
    constexpr int k_nearby = 2;
    const bool anywhere = PlaceRules::Here().lostDropsGoAnywhere;
    const MetaCell& home = m_object.m_metaCell;
    const Cell* under = Board::Instance()->GetCell(m_object.Position2D());
    // First choice is a spot beside whatever it was dropped on. Unless drops may go anywhere, that
    // spot must lie within two rings and pass the comparison with home. This way out makes no
    // sound.
    if (under && under->Occupied()) {
        const MetaCell& occupied = under->Occupant()->m_metaCell;
        const MetaCell beside = Board::Instance()->GetMetaCellNear(
            occupied, {.width = m_object.Definition->WidthInTiles,
                       .height = m_object.Definition->HeightInTiles,
                       .radius = anywhere ? -1 : k_nearby,
                       .adjacency = CellAdjacencySearchTypeID::PreferAdjacent,
                       .allowOverlapOfCenter = false,
                       .allowSticky = !anywhere});
        if (beside && (anywhere || beside.IsCloserToInCellRingCount(home, occupied))) return HeadFor(beside);
    }
    if (!home) // the wind brought it
        Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(m_object, false, ObjectPlacementMoveTypeID::Swoop);
    else if (home.IsOverlapObject(&m_object))
        FindNewPlaceNear(home);
    else
        HeadFor(home);
    AudioManager::PlayAt(SoundClipId::SFX_InvalidPlacement, m_object.Owner(), m_object.DrawnObjectPosition());
}

bool Movement::SwapCellsWith(DrawnObject& other) {
    const MetaCell mine = m_object.m_metaCell, others = other.m_metaCell;
    // Noted before both leave, as the cells can't tell afterwards who lay on top. The way back
    // below needs it.
    const bool iOverlapped = mine.IsOverlapObject(&m_object),
               otherOverlapped = others.IsOverlapObject(&other);
    m_object.VacateMetaCell();
    other.VacateMetaCell();
    // Radius 0 asks for the other's place itself, now that both have left. If this object doesn't
    // fit there, both go back and nothing has changed.
    const MetaCell place = FreePlaceNear(others, 0);
    if (!place) {
        m_object.OccupyMetaCell(mine, iOverlapped);
        other.OccupyMetaCell(others, otherOverlapped);
        return false;
    }
    HeadFor(place, true);
    // Comes after HeadFor, so that the other can't take the place meant for this object. It may
    // end up beside the former place if it doesn't fit into it.
    other.m_movement->FindNewPlaceNear(mine);
    return true;
}

void Movement::ShowWhoGivesWay() {
    const MetaCell& target = m_object.m_targetMetaCell;
    const std::vector<DrawnObject*> occupants = target.GetOccupants();
    const auto contains = [](const auto& list, const DrawnObject* object) {
        return std::ranges::any_of(list, [&](const DrawnObject* other) { return other == object; });
    };
    // Brings m_pushed into line with the present target: those no longer in the way stop shaking,
    // and those that stay aren't started again. A reference whose object is gone is dropped
    // without a call.
    std::erase_if(m_pushed, [&](const engine::Ref<DrawnObject>& pushed) {
        if (contains(occupants, pushed)) return false;
        if (pushed) ObjectAnim::StopPushed(*pushed);
        return true;
    });
    for (DrawnObject* occupant : occupants)
        if (!contains(m_pushed, occupant)) {
            m_pushed.emplace_back(occupant);
            ObjectAnim::PlayPushed(*occupant, target);
        }
}

void Movement::ReleasePushed() {
    // The list is emptied first, so a second call finds nothing to stop.
    for (const auto& pushed : std::exchange(m_pushed, {}))
        if (pushed) ObjectAnim::StopPushed(*pushed);
}

// --- Off the grid ---

void Movement::HeadOffGridFor(Vec2 place, bool byPlayer) {
    m_offGridTarget = place;
    m_isSentByPlayer = byPlayer;
    m_object.SetMatchState(MatchStateID::SwoopingToOffGridLocation);
}

Vec2 Movement::PlaceOffGrid() const {
    // During the flight the place is where it will arrive, not where it is now.
    return m_object.State() == MatchStateID::SwoopingToOffGridLocation ? m_offGridTarget
                                                                       : m_object.Position2D();
}

void Movement::UpdateOffGrid() {
    const Vec2 way = m_offGridTarget - m_object.Position2D();
    const Vec2 step = way * (Delta() * 60 * k_shareOfWayPerFrame);
    if (way.Length() > step.Length() + k_tolerance) {
        m_object.SetRootPosition(m_object.Position2D() + step);
        return;
    }
    m_object.SetRootPosition(m_offGridTarget);
    m_object.RemoveGreenArrow();
    m_object.SetMatchState(MatchStateID::Idle);
    // Merging and acting on monsters follow only a move by the player. Clearing the flag keeps it
    // from applying to a later flight.
    if (!std::exchange(m_isSentByPlayer, false)) return;
    m_object.CheckForMatchPartners_OffGrid();
    m_object.TryActivateMatch();
    m_object.CheckForDropOnMonsterActionTarget();
}

// --- Into the interface ---

void Movement::FlyInto(engine::Object* widget, std::function<void()> whenThere) {
    m_widget = widget;
    m_whenInWidget = std::move(whenThere);
    m_object.SetMatchState(MatchStateID::FlyingToUI);
}

void Movement::UpdateToInterface() {
    constexpr float k_screensPerSecond = 1.5f;
    // Measured anew each frame, so the flight follows the widget when the camera moves.
    const Vec2 way = GuiManager::GetWorldPositionOfGUI(m_widget).XY() - m_object.DrawnObjectPosition2D();
    // The speed is tied to the screen, so it looks the same at any zoom. With a factor of 10 and
    // 1/60 of a second, the step is 10 * 1.5 / 60 = 0.25 units.
    const float step =
        CameraManager::Instance()->ScreenWidthHeightFactorInWorldCoords() * k_screensPerSecond * Delta();
    if (way.Length() >= step) return m_object.MoveRootPosition(way.Normalized() * step);
    if (const auto arrived = std::exchange(m_whenInWidget, {})) arrived(); // once: it may pay
    // The state is asked again because the callback may have changed it.
    if (m_object.IsFlyingToUI()) m_object.TrySetToSetToDying(DeathReasonID::ReachedTarget, true);
}

} // namespace game
