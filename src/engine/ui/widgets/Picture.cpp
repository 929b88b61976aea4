/*
 * Turns a sprite or texture into triangles and hands them to the painter. Draw leaves early when
 * nothing would be seen; otherwise Shape lays a quad, tiles or a stretched sprite over
 * PaintedArea, and a partial fill then cuts the finished triangles with half planes. Because the
 * cut works on triangles, plain, tiled and bordered pictures share it. A gradient on the same
 * object changes the mesh last, after the cut.
 */
#include "engine/ui/widgets/Picture.h"

#include "engine/draw/Painter.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/VGGradient.h"

namespace engine {

REGISTER_COMPONENT(Picture)

namespace {

constexpr float k_unitsPerSpriteUnit = 128; // art is drawn for a screen of 1280 x 720

// The half of the plane to the left of a direction, seen from a point.
struct HalfPlane {
    Vec2 through, direction;
    // Positive to the left, 0 on the line. For direction (0, 1) this is -d.x, so points with a
    // smaller x are kept. Cut needs only its signs and ratios, so the direction may have another
    // length than 1.
    float Depth(Vec2 p) const {
        const Vec2 d = p - through;
        return direction.x * d.y - direction.y * d.x;
    }
};

Vertex Between(const Vertex& a, const Vertex& b, float share) {
    return {Lerp(a.position, b.position, share), Lerp(a.uv, b.uv, share), Lerp(a.color, b.color, share)};
}

Geometry Cut(const Geometry& shape, const HalfPlane& half) {
    Geometry kept;
    for (std::size_t i = 0; i < shape.indices.size(); i += 3) {
        const auto first = std::uint32_t(kept.vertices.size());
        for (std::size_t corner = 0; corner < 3; ++corner) {
            const Vertex& a = shape.vertices[shape.indices[i + corner]];
            const Vertex& b = shape.vertices[shape.indices[i + (corner + 1) % 3]];
            const float depthA = half.Depth(a.position), depthB = half.Depth(b.position);
            if (depthA >= 0) kept.vertices.push_back(a);
            // An edge that crosses the line gets a new corner there: depths 3 and -1 give a share
            // of 3 / 4. The signs differ, so the divisor isn't 0.
            if ((depthA >= 0) != (depthB >= 0))
                kept.vertices.push_back(Between(a, b, depthA / (depthA - depthB)));
        }
        // What is left of a triangle has no corners, or 3 or 4, in their old order; a fan from the
        // first one covers them. Four corners give (0, 1, 2) and (0, 2, 3).
        for (auto corner = first + 2; corner < kept.vertices.size(); ++corner)
            kept.indices.insert(kept.indices.end(), {first, corner - 1, corner});
    }
    return kept;
}

void Append(Geometry& shape, const Geometry& more) {
    const auto first = std::uint32_t(shape.vertices.size());
    shape.vertices.insert(shape.vertices.end(), more.vertices.begin(), more.vertices.end());
    for (const std::uint32_t index : more.indices) shape.indices.push_back(first + index);
}

// Clockwise from the top, by shares of the full turn.
Geometry CutRound(const Geometry& shape, Vec2 middle, float amount) {
    const auto towards = [](float share) {
        return Vec2{std::sin(share * 2 * k_pi), std::cos(share * 2 * k_pi)};
    };
    const auto sector = [&](float from, float to) { // of half a turn at most
        return Cut(Cut(shape, {middle, -towards(from)}), {middle, towards(to)});
    };
    // Two half planes can enclose half a turn at most, so a larger share is put together from two
    // sectors: 0.75 gives the right half and then the lower left quarter.
    Geometry kept = sector(0, std::min(amount, 0.5f));
    if (amount > 0.5f) Append(kept, sector(0.5f, amount));
    return kept;
}

Geometry CutToAmount(const Geometry& shape, const Rect& area, PictureFill fill, float amount) {
    const Vec2 reached{area.x + area.width * amount, area.y + area.height * amount};
    switch (fill) {
    case PictureFill::FromLeft:
        return Cut(shape, {reached, {0, 1}});
    case PictureFill::FromRight:
        return Cut(shape, {{area.Right() - area.width * amount, 0}, {0, -1}});
    case PictureFill::FromBottom:
        return Cut(shape, {reached, {-1, 0}});
    case PictureFill::FromTop:
        return Cut(shape, {{0, area.Top() - area.height * amount}, {1, 0}});
    default:
        return CutRound(shape, area.Center(), amount);
    }
}

} // namespace

const Sprite* Picture::Shown() const {
    if (shownInstead) return shownInstead.get();
    return texture ? nullptr : sprite.get();
}

Vec2 Picture::NativeSize() const {
    if (const Sprite* shown = Shown()) return shown->Size() * k_unitsPerSpriteUnit;
    return texture ? texture->Size() : GetRect().Size();
}

Rect Picture::PaintedArea() const {
    const Rect area = GetRect().Area();
    const Vec2 native = NativeSize();
    if (!keepAspect || native.x <= 0 || native.y <= 0) return area;
    // The smaller ratio makes it fit both ways: a 100 x 100 picture in a 200 x 100 rectangle stays
    // 100 x 100, with 50 free at either side.
    const Vec2 size = native * std::min(area.width / native.x, area.height / native.y);
    return {area.Center().x - size.x / 2, area.Center().y - size.y / 2, size.x, size.y};
}

Geometry Picture::Shape() const {
    const Rect area = PaintedArea();
    const Sprite* shown = Shown();
    const Rect uv = shown ? shown->Uv() : Rect{0, 0, 1, 1};
    Geometry shape;
    if (tiled) {
        const Vec2 tile = NativeSize();
        for (float y = area.y; y < area.Top() && tile.y > 0; y += tile.y)
            for (float x = area.x; x < area.Right() && tile.x > 0; x += tile.x) {
                // The last tile of a row or column is cut, not squeezed: at a width of 250 and
                // tiles of 100 the third has a part of 0.5 and takes half of the uv width.
                const Vec2 part{std::min(1.f, (area.Right() - x) / tile.x),
                                std::min(1.f, (area.Top() - y) / tile.y)};
                shape.AddQuad({x, y, tile.x * part.x, tile.y * part.y},
                              {uv.x, uv.Top() - uv.height * part.y, uv.width * part.x, uv.height * part.y},
                              GetColor());
            }
    } else if (shown) {
        shape.AddSprite(*shown, area, GetColor(), k_unitsPerSpriteUnit / shown->pixelsPerUnit);
    } else
        shape.AddQuad(area, uv, GetColor());
    const float amount = Clamp01(fillAmount);
    return fill == PictureFill::None || amount == 1 ? shape : CutToAmount(shape, area, fill, amount);
}

void Picture::Draw(Painter& painter) {
    const Sprite* shown = Shown();
    const Vec2 size = GetRect().Size();
    // A fill of None ignores fillAmount, so only a real fill can be empty.
    const bool isEmpty = fill != PictureFill::None && fillAmount <= 0;
    if ((!shown && !texture) || size.x <= 0 || size.y <= 0 || Alpha() <= 0 || isEmpty) return;
    painter.SetMaterial(material.get());
    Geometry shape = Shape();
    if (const auto* gradient = Get<VGGradient>()) gradient->ModifyMesh(shape);
    painter.Draw(shape, shown ? shown->texture.get() : texture.get(), Owner()->World());
}

} // namespace engine
