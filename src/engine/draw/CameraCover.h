#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

// Covers all that a camera shows behind it with a colour: Tween::FadeTo(cover, 1, seconds) fades the picture
// out.
class CameraCover final : public Renderer {
    COMPONENT(CameraCover, Renderer)
public:
    Color color{0, 0, 0, 0};
    FIELDS_WITH_BASE(CameraCover, Renderer, color)

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }

    Bounds WorldBounds() const override;
    void Draw(Painter& painter) override;
};

} // namespace engine
