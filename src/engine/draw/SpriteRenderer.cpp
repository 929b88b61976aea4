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

bool SpriteRenderer::ShowsAt(Vec2 worldPoint) const {
    const Rect area = LocalArea();
    const Affine& place = Owner()->World();
    const Vec2 way = worldPoint - place.origin.XY();
    const float turned = place.right.x * place.up.y - place.right.y * place.up.x;
    if (!sprite || color.a <= 0 || turned == 0 || area.width <= 0 || area.height <= 0) return false;
    const Vec2 point{(way.x * place.up.y - way.y * place.up.x) / turned,
                     (way.y * place.right.x - way.x * place.right.y) / turned};
    const Vec2 share{(point.x - area.x) / area.width, (point.y - area.y) / area.height};
    return sprite->ShowsAt({flipX ? 1 - share.x : share.x, flipY ? 1 - share.y : share.y});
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
