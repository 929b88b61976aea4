/*
 * Works out a widget's size and place from the rectangle above it and keeps the object's local
 * position in step. Size and origin are computed up the chain of parents on each call, but the
 * position is stored in the object, so Follow shifts it by as much as the origin has moved.
 * m_origin, m_parent and m_place hold what was last seen.
 */
#include "engine/ui/RectTransform.h"

#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(RectTransform)

RectTransform* RectTransform::Of(const Object* object) {
    for (const auto& component : object->Components())
        if (&component->GetType() == &StaticType()) return static_cast<RectTransform*>(component.Get());
    return nullptr;
}

RectTransform* RectTransform::Above() const {
    const Object* parent = Owner()->Parent();
    // Only a rectangle on the direct parent is cached; one further up is looked for again each
    // time.
    if (parent == m_aboveOwner && m_above) return m_above;
    for (const Object* object = parent; object; object = object->Parent())
        if (RectTransform* found = Of(object)) {
            if (object == parent) { // asked for all the time
                m_aboveOwner = parent;
                m_above = found;
            }
            return found;
        }
    return nullptr;
}

Vec2 RectTransform::Size() const {
    const RectTransform* above = Above();
    return above ? above->Size() * (m_anchors.max - m_anchors.min) + m_size : m_size;
}

Vec2 RectTransform::Origin() const {
    const RectTransform* above = Above();
    if (!above) return {};
    const Vec2 pivot = Pivot();
    const Vec2 share{Lerp(m_anchors.min.x, m_anchors.max.x, pivot.x),
                     Lerp(m_anchors.min.y, m_anchors.max.y, pivot.y)};
    // Above a widget 200 wide with pivot 0.5, both anchors at 1 give (1 - 0.5) * 200 = 100, the
    // right edge.
    return (share - above->Pivot()) * above->Size();
}

void RectTransform::Follow() {
    const Vec2 origin = Origin(), place = Owner()->LocalPosition().XY();
    const void* parent = Owner()->Parent();
    // Under a new parent, a position that changed since it was last seen was set on purpose and
    // stays. On the first run m_parent is null, so a template's position gets the origin added.
    const bool wasPutThere = m_parent && parent != m_parent && place != m_place;
    m_parent = parent;
    if (origin != m_origin && !wasPutThere)
        Owner()->SetLocalPosition(Owner()->LocalPosition() + Vec3(origin - m_origin));
    m_origin = origin;
    m_place = Owner()->LocalPosition().XY();
}

void RectTransform::SetAnchors(Anchors anchors) {
    m_anchors = anchors;
    Follow();
}

void RectTransform::SetPivot(Vec2 pivot) {
    m_pivot = pivot;
    Follow();
}

Vec2 RectTransform::AnchoredPosition() const {
    return Owner()->LocalPosition().XY() - m_origin;
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
    Follow();
    Owner()->SetLocalPosition(Vec3(m_origin + position, Owner()->LocalPosition().z));
    m_place = m_origin + position;
}

void RectTransform::SetSize(Vec2 size) {
    // With 200 between the anchors and -20 added, the size is 180; asking for 100 stores -20 + 100
    // - 180 = -100.
    SetSizeDelta(m_size + size - Size());
}

void RectTransform::SetSizeDelta(Vec2 size) {
    m_size = size;
}

void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
    m_size = max - min;
    SetAnchoredPosition(min + m_size * Pivot());
}

Rect RectTransform::Area() const {
    const Vec2 size = Size(), corner = -(size * Pivot());
    return {corner.x, corner.y, size.x, size.y};
}

Rect RectTransform::WorldArea() const {
    const Rect area = Area();
    const Vec2 a = Owner()->World().Point({area.x, area.y}).XY();
    const Vec2 b = Owner()->World().Point({area.Right(), area.Top()}).XY();
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::fabs(b.x - a.x), std::fabs(b.y - a.y)};
}

bool RectTransform::ContainsWorld(Vec2 worldPoint) const {
    return Area().Contains(Owner()->ToLocal({worldPoint.x, worldPoint.y, Owner()->Position().z}).XY());
}

void RectTransform::Assign(Vec2 corner, Vec2 size) {
    const Rect place{corner.x, corner.y, size.x, size.y};
    if (place == m_assigned && m_parent == Owner()->Parent() && m_anchors == Anchors({0, 0}, {0, 0})) return;
    m_assigned = place;
    // Fixed before the anchors change, because an unset pivot is derived from them.
    m_pivot = Pivot();
    m_anchors = {{0, 0}, {0, 0}};
    m_size = size;
    SetAnchoredPosition(corner + size * *m_pivot);
}

} // namespace engine
