/*
 * Colours a mesh by multiplying each vertex with the gradient's colour at its place. ModifyMesh
 * turns positions into times on the gradient, CutAt adds vertices where a key falls inside a
 * triangle, and ColorAt then gives the colour for each vertex. Cutting has to come before
 * colouring, so that the new vertices are coloured too.
 */
#include "engine/ui/VGGradient.h"

#include "engine/object/Register.h"

#include <algorithm>
#include <array>

namespace engine {

REGISTER_COMPONENT(VGGradient)

Color VGGradient::ColorAt(float time) const {
    if (keys.empty()) return {};
    const auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.time >= time; });
    if (next == keys.begin()) return next->color;
    if (next == keys.end()) return keys.back().color;
    const Key& before = *(next - 1);
    // The key before lies strictly earlier than the time and the next one at or after it, so the
    // divisor is above zero. This needs keys sorted by time. Outside their range the nearest end's
    // colour holds.
    return Lerp(before.color, next->color, (time - before.time) / (next->time - before.time));
}

static Rect BoundsOfShape(const Geometry& shape) {
    Vec2 low = shape.vertices.front().position, high = low;
    for (const Vertex& vertex : shape.vertices) {
        low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
        high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static Vertex Between(const Vertex& a, const Vertex& b, float share) {
    return {Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share), Lerp(a.color, b.color, share)};
}

// Where a triangle lies on both sides of the time, it becomes three. Two corners lie on one side, one on the
// other.
template <class TimeOf> static void CutAt(float time, Geometry& shape, TimeOf timeOf) {
    const std::vector<std::uint32_t> triangles = std::exchange(shape.indices, {});
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        std::array<std::uint32_t, 3> corners{triangles[i], triangles[i + 1], triangles[i + 2]};
        const auto isBefore = [&](std::uint32_t corner) { return timeOf(shape.vertices[corner]) < time; };
        const auto before = std::ranges::count_if(corners, isBefore);
        if (before == 0 || before == 3) {
            shape.indices.insert(shape.indices.end(), corners.begin(), corners.end());
            continue;
        }
        // Ends after two turns at most, and turning keeps the winding of the triangle.
        while (isBefore(corners[0]) == isBefore(corners[1]) || isBefore(corners[0]) == isBefore(corners[2]))
            std::ranges::rotate(corners, corners.begin() + 1); // the lonely one comes first
        const Vertex lonely = shape.vertices[corners[0]];
        const auto first = std::uint32_t(shape.vertices.size());
        for (const std::uint32_t other : {corners[1], corners[2]}) {
            // Copied, because push_back may move the vertices.
            const Vertex far = shape.vertices[other];
            const float from = timeOf(lonely), to = timeOf(far);
            // From 0.2 to 0.6, a cut at 0.3 lies at (0.3 - 0.2) / (0.6 - 0.2) = 0.25 of the edge.
            shape.vertices.push_back(Between(lonely, far, (time - from) / (to - from)));
        }
        shape.indices.insert(shape.indices.end(), {corners[0], first, first + 1, first, corners[1],
                                                   corners[2], first, corners[2], first + 1});
    }
}

void VGGradient::ModifyMesh(Geometry& shape) const {
    if (!shape.vertices.empty()) ModifyMesh(shape, BoundsOfShape(shape));
}

void VGGradient::ModifyMesh(Geometry& part, const Rect& whole) const {
    if (!IsActiveAndEnabled()) return;
    const Vec2 extent{std::max(whole.width, 1e-3f), std::max(whole.height, 1e-3f)};
    // Zoom 2 gives a margin of 0.25, so times 0.25 to 0.75 show. Offset 1 then starts at 0.25 -
    // 0.75 = -0.5 and ends at 0: the first colour fills everything.
    const float margin = (1 - 1 / zoom) / 2, start = margin - offset * (1 - margin);
    const auto timeOf = [&](const Vertex& vertex) {
        const Vec2 way{vertex.position.x - whole.x, whole.Top() - vertex.position.y};
        const float share = type == Type::Horizontal ? way.x / extent.x
                            : type == Type::Vertical ? way.y / extent.y
                                                     : (way.x + way.y) / (extent.x + extent.y);
        return start + share / zoom;
    };
    // Colours run straight between vertices, so a key inside a triangle would be lost without a
    // cut there.
    if (modifyVertices)
        for (const Key& key : keys)
            if (key.time > start && key.time < start + 1 / zoom) CutAt(key.time, part, timeOf);
    for (Vertex& vertex : part.vertices) vertex.color = vertex.color * ColorAt(timeOf(vertex));
}

} // namespace engine
