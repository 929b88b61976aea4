#pragma once

#include "engine/draw/Sprite.h"

#include <cstdint>
#include <vector>

namespace engine {

struct Vertex {
    Vec2 position, uv; // uv from the texture's top left, 0 to 1
    Color color;
};

// Triangles that share a texture.
struct Geometry {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // three for each triangle

    bool IsEmpty() const { return indices.empty(); }
    void Clear();
    // Corners in order around the quad.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    void AddQuad(const Rect& rect, const Rect& uv, Color color);
    // Stretched into the rectangle. Borders keep their size, unless the rectangle is thinner than the art.
    void AddSprite(const Sprite& sprite, const Rect& rect, Color color, float unitsPerPixel = 1);
};

} // namespace engine
