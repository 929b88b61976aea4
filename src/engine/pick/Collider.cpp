#include "engine/pick/Collider.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace engine {

REGISTER_COMPONENT(Collider)

static std::vector<Collider*> s_activeColliders;

void Collider::OnEnabled() {
    m_place = int(s_activeColliders.size());
    s_activeColliders.push_back(this);
}
void Collider::OnDisabled() {
    s_activeColliders[std::size_t(m_place)] = s_activeColliders.back();
    s_activeColliders.back()->m_place = m_place;
    s_activeColliders.pop_back();
}

// Counts how often a ray to the right crosses the outline.
static bool IsInside(const std::vector<Vec2>& outline, Vec2 point) {
    bool inside = false;
    for (std::size_t i = 0, before = outline.size() - 1; i < outline.size(); before = i++) {
        const Vec2 a = outline[i], b = outline[before];
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside;
}

bool Collider::Contains(Vec2 worldPoint) const {
    // Only the plane counts, and hundreds are asked at once: no full inverse.
    const Affine& place = Owner()->World();
    const Vec2 way = worldPoint - place.origin.XY();
    const float area = place.right.x * place.up.y - place.right.y * place.up.x;
    const Vec2 point =
        Vec2{way.x * place.up.y - way.y * place.up.x, way.y * place.right.x - way.x * place.right.y} / area -
        offset;
    if (!outline.empty()) return IsInside(outline, point);
    if (radius > 0) return point.Length() <= radius;
    return std::fabs(point.x) * 2 <= size.x && std::fabs(point.y) * 2 <= size.y;
}

Bounds Collider::WorldBounds() const {
    const Vec2 half = radius > 0 ? Vec2{radius, radius} : size * 0.5f;
    std::vector<Vec2> corners = outline;
    if (corners.empty()) corners = {{-half.x, -half.y}, {half.x, -half.y}, half, {-half.x, half.y}};
    const auto inWorld = [this](Vec2 corner) { return Owner()->World().Point(Vec3(corner + offset)); };
    Bounds bounds{inWorld(corners.front()), inWorld(corners.front())};
    for (const Vec2 corner : corners) bounds.Encapsulate(inWorld(corner));
    return bounds;
}

std::vector<Object*> Collider::ObjectsAt(Vec2 worldPoint) {
    std::vector<Object*> found;
    for (const Collider* collider : s_activeColliders)
        if (collider->Contains(worldPoint)) found.push_back(collider->Owner());
    std::stable_sort(found.begin(), found.end(),
                     [](const Object* a, const Object* b) { return a->Position().z < b->Position().z; });
    return found;
}

} // namespace engine
