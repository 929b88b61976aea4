#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <nlohmann/json_fwd.hpp>

#include <vector>

namespace engine {

// The part of an object that can be touched. Nothing collides: points are looked up where the objects are
// now.
class Collider final : public Component {
    COMPONENT(Collider, Component)
public:
    Vec2 offset;
    Vec2 size{1, 1};           // a box, or
    float radius = 0;          // a circle, or
    std::vector<Vec2> outline; // a shape around the offset; later settings win over earlier ones
    FIELDS(Collider, offset, size, radius, outline)

    bool Contains(Vec2 worldPoint) const;
    Bounds WorldBounds() const;

    // The objects whose colliders hold the point, the nearest to the camera first.
    static std::vector<Object*> ObjectsAt(Vec2 worldPoint);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    int m_place = -1; // in the list of active ones
};

} // namespace engine
