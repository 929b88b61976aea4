/*
 * Draws its own triangles at its object's place and measures their bounds anew at each call, so
 * the geometry may change at any time between.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(MeshRenderer)

Bounds MeshRenderer::WorldBounds() const {
    const Affine& place = Owner()->World();
    // Without a vertex to start from, the bounds shrink to the object's origin.
    if (geometry.vertices.empty()) return {place.origin, place.origin};
    const Vec3 first = place.Point(Vec3(geometry.vertices.front().position));
    Bounds bounds{first, first};
    for (const Vertex& vertex : geometry.vertices) bounds.Encapsulate(place.Point(Vec3(vertex.position)));
    return bounds;
}

void MeshRenderer::Draw(Painter& painter) {
    painter.Draw(geometry, texture.get(), Owner()->World(), color);
}

} // namespace engine
