/*
 * Runs what a being does, one action at a time. Tick lets it think while it has no action;
 * otherwise it steps the action and goes back to idle when the step returns false. Start goes
 * through Take, which ends the old action before it keeps the new one. The moving methods cover
 * one frame's way per call, so an action calls them each frame until they return true. In a fight,
 * ChooseDesiredAttackPosition sets an offset from the target, which the two methods after it turn
 * into a place.
 */
#include "beings/Being.h"

#include "beings/BeingDefinition.h"
#include "beings/actions/CarryAction.h"
#include "beings/actions/WanderAction.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/anim/Component_RotatesWithMovement.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "game/Game.h"

#include <algorithm>
#include <limits>

namespace game {

REGISTER_COMPONENT(Being)

using engine::Vec2;
using engine::Time::Delta;

const BeingDefinition* Being::BeingDef() const {
    // Null both without a definition and with one that isn't a being's.
    return dynamic_cast<const BeingDefinition*>(Definition);
}

// --- What it does ---

bool Being::MayAct() const {
    return Game::CurrentLevel() && !Game::IsSimulationPaused() && IsAlive() && State() == MatchStateID::Idle;
}

void Being::Tick() {
    DrawnObject::Tick();
    if (!MayAct()) return;
    // This copy also keeps the action alive until its Step returns. If the step has started
    // another action, m_action differs from the copy, and SetToIdle must not run, or it would end
    // the new one.
    const auto action = m_action; // its step may end it
    if (!action)
        Think();
    else if (!action->Step() && m_action == action)
        SetToIdle();
}

void Being::StopAction() {
    // The member is emptied before Stop runs, so a Stop that leads back here finds nothing to stop
    // a second time.
    if (const auto action = std::exchange(m_action, nullptr)) action->Stop();
}
void Being::Take(std::shared_ptr<BeingAction> action) {
    // This also resets AutonomyLevel to Autonomous, so whoever starts an action for the player
    // must set UserDirected after Start, not before.
    SetToIdle();
    m_action = std::move(action);
}

void Being::SetToIdle() {
    StopAction();
    AutonomyLevel = AutonomyLevelID::Autonomous;
    m_idleTimer.Reset();
    DetachProgressBar();
}
void Being::SetToWander() {
    Start<WanderAction>(*this);
}
bool Being::SetToIdleIfInterruptible(bool allowForceDropOfItem) {
    // A refusal leaves action, autonomy and timer as they were. Without an action there is nothing
    // to ask, and it becomes idle.
    if (const auto action = m_action; action && !action->TryInterrupt(allowForceDropOfItem)) return false;
    SetToIdle();
    return true;
}

void Being::DestroyDrawnObject(DeathReasonID reason) {
    // The action ends first, while the object it works with has not yet begun to be destroyed.
    StopAction();
    DrawnObject::DestroyDrawnObject(reason);
}
void Being::OnDestroyed() {
    // Here the action is dropped without its Stop, which could reach for objects that are going
    // away as well.
    if (engine::Scene::IsChanging() || engine::Frame::IsQuitting())
        m_action.reset(); // all that it reserved goes too
    else
        StopAction();
    DrawnObject::OnDestroyed();
}

// --- Carrying ---

DrawnObject* Being::CarriedObject() const {
    const auto* carrying = Doing<CarryAction>();
    return carrying ? carrying->Item() : nullptr;
}
void Being::CarryAndDrop(DrawnObject& item) {
    Start<CarryAction>(*this, item);
}

// --- Moving ---

bool Being::GoNear(const DrawnObject& target, float speed, float range) {
    // One frame's way is added to the range, so the being stops in the frame in which it would get
    // there. At speed 2, range 0.4 and a frame of 0.02 seconds it has arrived below 0.44.
    const bool arrived = Distance(Position2D(), target.Position2D()) < range + speed * Delta();
    if (!arrived) MoveRootTowardAtSpeed(target.Position2D(), speed);
    return arrived;
}
bool Being::GoNear(const Cell& target, float speed, float range) {
    const bool arrived = Distance(Position2D(), target.Center()) < range + BeingDef()->CarrySpeed() * Delta();
    MoveRootTowardAtSpeed(target.Center(), speed);
    return arrived;
}
bool Being::GoTo(Vec2 place, float speed) {
    // Closer than one frame's way it is put on the place itself, so it can't overshoot and turn
    // back again and again.
    const bool arrived = Distance(Position2D(), place) < speed * Delta();
    if (arrived)
        SetRootPosition(place);
    else
        MoveRootTowardAtSpeed(place, speed);
    return arrived;
}

Vec2 Being::PlaceBeside(Vec2 center, int widthInTiles) const {
    // Half the width and a quarter more: 0.75 for one tile, 1.25 for two. A being exactly above or
    // below the center goes to the left.
    const float aside = 0.25f + 0.5f * float(widthInTiles);
    return center + Vec2{X() > center.x ? aside : -aside, -0.15f};
}

float Being::GetWanderSpeed() const {
    const BeingDefinition* kind = BeingDef();
    return kind ? kind->WalkSpeed() * BeingDefinition::k_WanderSpeedFactor : 1;
}

Vec2 Being::PickWanderDestination() const {
    constexpr float k_chanceOfWanderNearHome = 0.75f, k_wanderNearHomeRadius = 3;
    const Board& board = *Board::Instance();
    // A being kept to its room picks from its zone, and stays where it is when the zone offers no
    // point.
    if (PlaceRules::Here().dragonsKeepToTheirRoom)
        return board.TryGetRandomPointInZone(ZoneIndex).value_or(Position2D());
    // Three times in four, where dragons live and it has a home. Both axes are drawn apart, so the
    // places fill a square and a corner lies about 4.2 units from home, not 3.
    if (PlaceRules::Here().dragonsLiveHere && m_beingHomeObject && Globals::Chance(k_chanceOfWanderNearHome))
        return m_beingHomeObject->Position2D() +
               Vec2{Globals::Random(-k_wanderNearHomeRadius, k_wanderNearHomeRadius),
                    Globals::Random(-k_wanderNearHomeRadius, k_wanderNearHomeRadius)};
    return board.GetRandomPointOnInternalGridJoint();
}

// --- Fighting ---

// The best of some places around its target: away from others who fight it, and on the side from which it
// comes, so that it needn't walk through its target.
void Being::ChooseDesiredAttackPosition(const DrawnObject& target) {
    constexpr float k_attackPositionYRangeOfX = 0.33f, k_roomForADragon = 2, k_wayAround = 0.5f;
    constexpr int k_placesToChooseFrom = 12;
    const BeingDefinition* kind = BeingDef();
    // Without a distance range the offset stays as it was, at first two units to the left.
    if (!kind || !kind->AttackDistanceRange) return;
    std::vector<Vec2> others;
    // Offsets are all measured from the same target, so they can be compared with a new place
    // without knowing where the target is.
    for (const DrawnObject* object : DrawnObject::All())
        if (const auto* being = dynamic_cast<const Being*>(object);
            being && being != this && being->ActionTarget() == &target)
            others.push_back(being->m_attackPositionOffsetFromTarget);
    // Lower than any score, so the first place is always taken and the offset is sure to be one of
    // this round.
    float best = std::numeric_limits<float>::lowest();
    for (int i = 0; i < k_placesToChooseFrom; ++i) {
        const float distance = kind->AttackDistanceRange->Random();
        const float height = Globals::Random(k_attackPositionYRangeOfX * distance);
        const Vec2 place{Globals::RandomSignFlip(distance), Globals::RandomSignFlip(height)};
        // Room counts up to 2 units; being farther from the others than that gains nothing.
        float room = k_roomForADragon;
        for (const Vec2 other : others) room = std::min(room, Distance(place, other));
        // The far side costs half a unit. A place there with 1.8 units of room scores 1.3 and
        // loses to one on the near side with 1.4.
        if ((place.x < 0) != (X() < target.X())) room -= k_wayAround;
        if (room > best) m_attackPositionOffsetFromTarget = place;
        best = std::max(best, room);
    }
    Vec2& offset = m_attackPositionOffsetFromTarget;
    // Beyond the edge of the board it changes to the other side of the target at the same height,
    // even if that is the longer way.
    if (!Board::Instance()->InBounds_WorldSpace(target.Position2D() + offset, false)) offset.x = -offset.x;
}
bool Being::GetIntoAttackPosition(const DrawnObject& target, float speed) {
    constexpr float k_attackPositionTolerance = 0.5f;
    // Worked out anew on each call, so the place moves along with the target.
    const Vec2 place = target.Position2D() + m_attackPositionOffsetFromTarget;
    if (Distance(Position2D(), place) < k_attackPositionTolerance) return true;
    MoveRootTowardAtSpeed(place, speed);
    return false;
}
void Being::MaintainAttackPosition(const DrawnObject& target, float maxSpeed) {
    MoveRootToward_WithRubberBand(target.Position2D() + m_attackPositionOffsetFromTarget, 0.5f, maxSpeed);
}

// --- Where it looks and stands ---

Component_RotatesWithMovement* Being::FlipController() const {
    return Get<Component_RotatesWithMovement>();
}
void Being::SetFlipTarget(DrawnObject* target) {
    if (auto* facing = FlipController()) facing->FlipTarget = target;
}

bool Being::IsOverDeadTile() const {
    const Cell* cell = Board::Instance()->GetCell(Position2D());
    // A place without a cell doesn't count as dead.
    return cell && cell->Dead();
}

// Null counts as bad, so a caller may pass a target that is already lost. A match rules out only
// targets whose harvest can run out; for them the definition is read, so a living target needs
// one.
bool Being::IsBadTarget(const DrawnObject* target) {
    if (!target || target->Killed || target->IsDying()) return true;
    return target->Definition->HarvestIsExhaustible() &&
           (target->State() == MatchStateID::Matching || target->State() == MatchStateID::ReservedForMatch);
}

} // namespace game
