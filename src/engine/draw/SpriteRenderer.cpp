#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace engine {

REGISTER_COMPONENT(SpriteRenderer)

Rect SpriteRenderer::LocalArea() const {
    if (!sprite) return {};
    Rect area = sprite->Area();
    if (size != Vec2{}) area = {-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
    if (flipX) area.x = -area.Right();
    if (flipY) area.y = -area.Top();
    return area;
}

Bounds SpriteRenderer::WorldBounds() const {
    return WorldBoundsOf(LocalArea(), Owner()->World());
}

void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    Affine place = Owner()->World();
    if (flipX) place.right = -place.right;
    if (flipY) place.up = -place.up;
    if (size == Vec2{})
        painter.Draw(*sprite, place, color);
    else {
        const Rect area{-sprite->pivot.x * size.x, -sprite->pivot.y * size.y, size.x, size.y};
        painter.Draw(*sprite, area, place, color, 1 / sprite->pixelsPerUnit);
    }
}

} // namespace engine
