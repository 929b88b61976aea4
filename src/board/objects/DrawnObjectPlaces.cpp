// Where a board object is: its place on the board, its depth, and the pose to which it returns.

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Looks.h"
#include "board/objects/Movement.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "ui/GuiManager.h"

#include <cmath>

namespace game {

using engine::Vec2;
using engine::Vec3;
using engine::Time::Delta;

// Reads and moves the place of a board object through m_root, and passes questions about its
// resting pose on to m_looks. Moves in the plane keep the depth the root has; UpdateZ then sets it
// from GetProperZDepth, which puts what stands lower on the board in front. UpdateZ compares with
// m_movement->lastPlace, which DrawnObject::AfterTick records once the depth has been put right.
float DrawnObject::X() const {
    return m_root ? m_root->Position().x : 0;
}
float DrawnObject::Y() const {
    return m_root ? m_root->Position().y : 0;
}
float DrawnObject::Z() const {
    return m_root ? m_root->Position().z : 0;
}

// Adds the local offset of the animated part, so the result can differ from the place that the
// moving methods below work with.
Vec2 DrawnObject::DrawnObjectPosition2D() const {
    return m_localPositionAnimTarget ? Position2D() + m_localPositionAnimTarget->LocalPosition().XY()
                                     : Position2D();
}
engine::Bounds DrawnObject::DrawnBounds() const {
    return engine::BoundsOf(*Owner());
}
bool DrawnObject::Intersects(const DrawnObject& target) const {
    engine::Bounds mine = DrawnBounds(), others = target.DrawnBounds();
    mine.min.z = mine.max.z = others.min.z = others.max.z = 0; // depth only decides who is in front
    return mine.Intersects(others);
}

void DrawnObject::SetRootPosition(Vec2 position) {
    const auto number = [&](float value) {
        // Each coordinate is judged by itself: (NaN, 3) is reported and becomes (0, 3).
        if (std::isfinite(value)) return value;
        GuiManager::ErrorMessage("A place that is no number, for " + ToString());
        return 0.f;
    };
    if (m_root) m_root->SetPosition({number(position.x), number(position.y), Z()});
}
void DrawnObject::MoveRootPosition(Vec2 way) {
    m_root->SetPosition({X() + way.x, Y() + way.y, Z()});
}
void DrawnObject::MoveRootTowardAtSpeed(Vec2 destination, float speed) {
    MoveRootPosition((destination - Position2D()).Normalized() * (Delta() * speed));
}
// Covers a share of what is left each frame, so it slows down as it nears, with maxSpeed as the
// cap. From 10 away with a share of 0.2 and a frame of 0.02 s the move is 2, a speed of 100; a
// maxSpeed of 50 halves the move to 1.
void DrawnObject::MoveRootToward_WithRubberBand(Vec2 destination, float shareOfWayPerFrame, float maxSpeed) {
    const Vec2 way = destination - Position2D();
    Vec2 move = way * shareOfWayPerFrame;
    const float speed = std::fabs(way.Length() - (way - move).Length()) / Delta();
    if (speed > maxSpeed) move = move * (maxSpeed / speed);
    MoveRootPosition(move);
}

void DrawnObject::MoveOffGridObjInBoundsIfNeeded() {
    if (RequiresCellPlacement()) return;
    const engine::Bounds& bounds = Board::Instance()->WorldBounds();
    const Vec2 at = Position2D();
    if (at.x >= bounds.min.x && at.x <= bounds.max.x && at.y >= bounds.min.y && at.y <= bounds.max.y) return;
    // Both coordinates are drawn anew, even when just one was outside.
    SetRootPosition(Globals::Random(bounds.min.x, bounds.max.x), Globals::Random(bounds.min.y, bounds.max.y));
}

float DrawnObject::GetProperZDepth() const {
    if (!m_root) return 0;
    if (m_matchState == MatchStateID::BeingCarried)
        return m_root->Parent() ? m_root->Parent()->Position().z - 0.1f : 0; // in front of who carries it
    // A smaller z is nearer the viewer. At y 3 with a ZPush of -0.5 the depth is 2.5, in front of
    // an unpushed neighbour at the same height.
    return Y() + (Definition ? Definition->ZPush : 0);
}

void DrawnObject::UpdateZ(bool forceUpdate) {
    if (!m_root) return;
    const Vec3 at = m_root->Position();
    if (!forceUpdate && !ForceUpdateZ) {
        if (at.x == m_movement->lastPlace.x && at.y == m_movement->lastPlace.y) return;
        // A resting object keeps its depth even if its place has changed, so code that shifts one
        // must force the update.
        if (m_matchState == MatchStateID::Idle && !m_selected && !IsABeing()) return;
    }
    m_root->SetPosition({at.x, at.y, GetProperZDepth()});
}

// --- The pose to which its animations return ---

bool DrawnObject::AtOriginalLocalTransform() const {
    return m_looks->IsAtRest();
}
engine::Vec3 DrawnObject::RestingRotation() const {
    return m_looks->RestingRotation();
}
void DrawnObject::RestoreLocalRotation() {
    m_looks->RestoreRotation();
}
void DrawnObject::RestoreLocalPositionScaleRotation() {
    m_looks->Restore();
}
engine::Vec3 DrawnObject::OriginalPosition() const {
    return m_looks->restingPlace;
}
engine::Vec3 DrawnObject::RestingScale() const {
    return m_looks->restingScale;
}
// Changes the stored pose, not the scale shown now. Calls add up: 0.5 twice leaves a quarter.
void DrawnObject::ScaleRestingScale(float factor) {
    m_looks->restingScale = m_looks->restingScale * factor;
}

} // namespace game
