#include "engine/draw/gpu/Geometry.h"

namespace engine {
namespace {

// Borders keep their size. Where the rectangle is thinner than the art they shrink with it, so that a low
// button or bar keeps its shape.
float BorderScale(const Sprite& sprite, const Rect& rect, float unitsPerPixel) {
    const Sprite::Border& border = sprite.border;
    const float x = rect.width / (sprite.rect.width * unitsPerPixel);
    const float y = rect.height / (sprite.rect.height * unitsPerPixel);
    const float scale = x < 1 && y < 1 ? std::max(x, y) : std::min({1.f, x, y});
    return std::min({scale, rect.width / std::max((border.left + border.right) * unitsPerPixel, 1e-6f),
                     rect.height / std::max((border.bottom + border.top) * unitsPerPixel, 1e-6f)});
}

struct Span {
    float begin, end; // pixels of the art
};

} // namespace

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
    const float unit = unitsPerPixel * BorderScale(sprite, rect, unitsPerPixel);
    const float x[] = {rect.x, rect.x + border.left * unit, rect.Right() - border.right * unit, rect.Right()};
    const float y[] = {rect.y, rect.y + border.bottom * unit, rect.Top() - border.top * unit, rect.Top()};

    // A middle part shorter than its art shows only as much of the art, because a squeezed one would blur.
    const auto middle = [&](float begin, float end, float room) {
        const float art = std::fabs(end - begin), spare = std::max(art - room / unit, 0.f) / 2;
        return end > begin ? Span{begin + spare, end - spare} : Span{begin - spare, end + spare};
    };
    const float width = sprite.rect.width, height = sprite.rect.height;
    const Span columns[] = {{0, border.left},
                            middle(border.left, width - border.right, x[2] - x[1]),
                            {width - border.right, width}};
    const Span rows[] = {{height, height - border.bottom},
                         middle(height - border.bottom, border.top, y[2] - y[1]), // from the top downwards
                         {border.top, 0}};
    const Vec2 pixel{uv.width / width, uv.height / height};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            const Span u = columns[column], v = rows[row];
            AddQuad(part,
                    {uv.x + u.begin * pixel.x, uv.y + v.end * pixel.y, (u.end - u.begin) * pixel.x,
                     (v.begin - v.end) * pixel.y},
                    color);
        }
}

} // namespace engine
