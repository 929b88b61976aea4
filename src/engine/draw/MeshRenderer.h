#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/gpu/Geometry.h"

namespace engine {

// Triangles of its own making: backgrounds that scroll, rays, ribbons.
class MeshRenderer final : public Renderer {
    COMPONENT(MeshRenderer, Renderer)
public:
    Geometry geometry;
    TexturePtr texture; // null: plain colours
    Color color;
    FIELDS_WITH_BASE(MeshRenderer, Renderer, color)

    Bounds WorldBounds() const override;
    void Draw(Painter& painter) override;
};

} // namespace engine
