#include "engine/draw/View.h"

namespace engine {

PixelArea View::Pixels() const {
    const Vec2 target = TargetSize();
    return {int(std::lround(viewport.x * target.x)), int(std::lround(viewport.y * target.y)),
            int(std::lround(viewport.Right() * target.x)), int(std::lround(viewport.Top() * target.y))};
}

Vec2 View::Turned(Vec2 fromCenter) const {
    if (degrees == 0) return fromCenter;
    const float angle = -degrees * k_pi / 180, c = std::cos(angle), s = std::sin(angle);
    return {c * fromCenter.x - s * fromCenter.y, s * fromCenter.x + c * fromCenter.y};
}

Vec2 View::ToPixel(Vec2 world) const {
    const Vec2 turned = Turned(world - center);
    const Vec2 share{(turned.x / halfSize.x + 1) / 2, (turned.y / halfSize.y + 1) / 2};
    return (Vec2{viewport.x, viewport.y} + viewport.Size() * share) * TargetSize();
}

Affine View::FromPixels() const {
    const Vec2 pixels = viewport.Size() * TargetSize();
    const Vec2 unit{2 * halfSize.x / pixels.x, 2 * halfSize.y / pixels.y};
    const Vec2 corner = center - halfSize - Vec2{viewport.x, viewport.y} * TargetSize() * unit;
    return {{unit.x, 0, 0}, {0, unit.y, 0}, {0, 0, 1}, Vec3(corner)};
}

} // namespace engine
