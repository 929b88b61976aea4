/*
 * Builds indexed triangles out of quads, with four new vertices and six indices for one quad. A
 * sprite without a border becomes a single quad. One with a border is cut into up to nine, so that
 * its corners keep their proportions while the edges and the middle stretch.
 */
#include "engine/draw/Geometry.h"

namespace engine {

void Geometry::Clear() {
    vertices.clear();
    indices.clear();
}

void Geometry::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    const auto first = std::uint32_t(vertices.size());
    vertices.insert(vertices.end(), {a, b, c, d});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Geometry::AddQuad(const Rect& rect, const Rect& uv, Color color) {
    // Texture coordinates run downwards: the lower edge of the rectangle takes uv.Top(), the upper
    // one uv.y.
    AddQuad(
        {{rect.x, rect.y}, {uv.x, uv.Top()}, color}, {{rect.Right(), rect.y}, {uv.Right(), uv.Top()}, color},
        {{rect.Right(), rect.Top()}, {uv.Right(), uv.y}, color}, {{rect.x, rect.Top()}, {uv.x, uv.y}, color});
}

void Geometry::AddSprite(const Sprite& sprite, const Rect& rect, Color color, float unitsPerPixel) {
    if (rect.width <= 0 || rect.height <= 0) return;
    const Rect uv = sprite.Uv();
    if (!sprite.HasBorder()) {
        AddQuad(rect, uv, color);
        return;
    }
    const Sprite::Border& border = sprite.border;
    // Shrinks the borders evenly when they don't fit: 10 pixels left and right at 0.1 units need 2
    // units, so a width of 1 gives 0.5. The 1e-6 avoids dividing by zero when two opposite borders
    // are both 0.
    const float fit =
        std::min({1.f, rect.width / std::max((border.left + border.right) * unitsPerPixel, 1e-6f),
                  rect.height / std::max((border.bottom + border.top) * unitsPerPixel, 1e-6f)});
    const float unit = unitsPerPixel * fit;
    const float x[] = {rect.x, rect.x + border.left * unit, rect.Right() - border.right * unit, rect.Right()};
    const float y[] = {rect.y, rect.y + border.bottom * unit, rect.Top() - border.top * unit, rect.Top()};
    const Vec2 pixel{uv.width / sprite.rect.width, uv.height / sprite.rect.height};
    const float u[] = {uv.x, uv.x + border.left * pixel.x, uv.Right() - border.right * pixel.x, uv.Right()};
    const float v[] = {uv.Top(), uv.Top() - border.bottom * pixel.y, uv.y + border.top * pixel.y, uv.y};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            // Parts without a size, such as those of a border side that is 0, add no quad.
            if (part.width > 0 && part.height > 0)
                AddQuad(part, {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]}, color);
        }
}

} // namespace engine
