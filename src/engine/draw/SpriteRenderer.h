#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SpriteRenderer final : public Renderer {
    COMPONENT(SpriteRenderer, Renderer)
public:
    SpritePtr sprite;
    Color color;
    bool flipX = false, flipY = false;
    Vec2 size; // stretched to this, in nine parts when the sprite has a border; zero: its own size
    FIELDS_WITH_BASE(SpriteRenderer, Renderer, sprite, color, flipX, flipY, size)

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }
    Rect LocalArea() const;
    Bounds WorldBounds() const override;
    bool ShowsAt(Vec2 worldPoint) const; // not where its picture is empty
    void Draw(Painter& painter) override;
};

} // namespace engine
