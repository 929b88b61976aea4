#pragma once

#include "engine/draw/View.h"

#include <cstdint>
#include <vector>

namespace engine {

class Texture;

// Triangles in the driver's own form, in the order in which they are drawn.
struct DrawBatches {
    struct Vertex {
        Vec2 position, uv;
        std::uint8_t color[4]; // multiplied by alpha
        std::int16_t tone[4];  // hue, saturation, value in steps of 1/2048
    };
    enum class Stencil : std::uint8_t { Test, Raise, Lower };
    struct State {
        Texture* texture = nullptr;
        PixelArea clip;
        std::uint8_t maskLevel = 0; // how many masks a pixel must lie inside
        Stencil stencil = Stencil::Test;
        bool toned = false; // hue, saturation or value aren't neutral
        bool operator==(const State&) const = default;
    };
    struct Batch {
        State state;
        std::size_t firstIndex, indexCount;
    };

    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // three for each triangle
    std::vector<Batch> batches;

    void Send(const View& view) const;
    void Clear();
};

} // namespace engine
