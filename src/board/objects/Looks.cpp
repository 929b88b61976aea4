/*
 * Keeps the pose and layer that a board object has at rest, so that animations can distort it
 * freely and Restore can bring it back. TakeFromTemplate must run first: it finds the picture and
 * records the original scale, rotation and layer that the other methods start from. ShrinkTo and
 * HoverInFront change the resting pose itself, so a later Restore returns to the changed one.
 */
#include "board/objects/Looks.h"

#include "board/objects/DrawnObject.h"
#include "engine/base/Log.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/pick/Collider.h"

#include <algorithm>
#include <utility>

namespace game {

using engine::Vec2;
using engine::Vec3;

void Looks::TakeFromTemplate() {
    engine::Object& node = *m_object.Owner();
    // The picture is found first, as Layer and MakeTouchable below use it. A picture on the node
    // itself goes behind when it fits the cell; one found in a child keeps its order.
    picture = node.Get<engine::SpriteRenderer>();
    if (picture && m_object.FitsCell) picture->sortingOrder = -1;
    if (!picture) picture = node.GetInChildren<engine::SpriteRenderer>();
    m_ownLayer = Layer();
    restingScale = m_ownScale = node.LocalScale();
    m_ownRotation = node.LocalRotation();
    height = m_object.DrawnBounds().max.y - m_object.Y();
    MakeTouchable();
}

// Without a size of its own the touch area takes most of the picture, but for its thin edges.
void Looks::MakeTouchable() const {
    constexpr Vec2 k_least{0.8f, 0.9f}, k_shareOfPicture{0.6f, 0.85f};
    constexpr float k_belowFoot = 0.15f;
    auto* area = m_object.Owner()->Get<engine::Collider>();
    // A size, a radius or an outline counts as a shape of its own and is left alone.
    if (!area || area->size != Vec2{} || area->radius > 0 || !area->outline.empty()) return;
    const Vec2 shown = picture && picture->sprite ? picture->sprite->Size() : Vec2{};
    // A 2 x 2 picture gives 1.2 x 1.7 with offset 0.7, so the area reaches from -0.15 to 1.55.
    // Without a sprite the least size, 0.8 x 0.9, applies.
    area->size = {std::max(k_least.x, shown.x * k_shareOfPicture.x),
                  std::max(k_least.y, shown.y * k_shareOfPicture.y)};
    area->offset = {0, area->size.y / 2 - k_belowFoot};
}

// --- The pose ---

bool Looks::IsAtRest() const {
    const auto near = [](Vec3 a, Vec3 b) { return (a - b).Length() < 1e-4f; };
    const engine::Object& node = *m_object.Owner();
    return near(m_object.LocalPositionAnimTarget()->LocalPosition(), restingPlace) &&
           near(node.LocalRotation(), RestingRotation()) && near(node.LocalScale(), restingScale);
}
void Looks::HoverInFront() {
    engine::Object* node = m_object.LocalPositionAnimTarget();
    // Stored as the resting place too, or Restore would undo it. It starts from the current
    // position, so each call moves the object one further.
    restingPlace = node->LocalPosition() - engine::Vec3{0, 0, 1};
    node->SetLocalPosition(restingPlace);
}

void Looks::Restore() {
    // Only warns about the owner's position; the resting place belongs to the node that position
    // animations move.
    if (m_object.State() != MatchStateID::DrawOnly && m_object.Owner()->LocalPosition() != Vec3{})
        engine::Log::Warning("Drawn Object's local position is non-zero: " + m_object.Name());
    m_object.Owner()->SetLocalScale(restingScale);
    RestoreRotation();
    if (engine::Object* node = m_object.LocalPositionAnimTarget()) node->SetLocalPosition(restingPlace);
}
void Looks::RestoreRotation() {
    m_object.Owner()->SetLocalRotation(RestingRotation());
}
// To which side it looks is no matter of animation.
Vec3 Looks::RestingRotation() const {
    return {m_ownRotation.x, m_object.Owner()->LocalRotation().y, m_ownRotation.z};
}
bool Looks::ShrinkTo(float share) {
    // Measured from the original scale, so shares don't multiply: 0.5 twice is still 0.5. The node
    // takes on the new scale with the next Restore.
    const Vec3 scale{m_ownScale.x * share, m_ownScale.y * share, m_ownScale.z};
    return std::exchange(restingScale, scale) != scale;
}

// --- The picture: objects made of parts sort as a group ---

engine::SortingLayer Looks::Layer() const {
    if (const auto* group = m_object.Owner()->GetInChildren<engine::SortingGroup>())
        return group->sortingLayer;
    return picture ? picture->sortingLayer : engine::SortingLayer();
}
void Looks::SetLayer(engine::SortingLayer layer) {
    // Chooses in the same order as Layer, so RestoreLayer writes to where the layer was read.
    if (auto* group = m_object.Owner()->GetInChildren<engine::SortingGroup>())
        group->sortingLayer = layer;
    else if (picture)
        picture->sortingLayer = layer;
}

} // namespace game
