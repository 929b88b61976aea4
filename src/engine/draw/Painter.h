#pragma once

#include "engine/draw/Geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

class Material;
class RenderTarget;
class TextLayout;

// Paints shapes over one another, in the order of the calls, and sends them to the driver in few batches.
// Positions are transformed by `place`; its z doesn't matter.
class Painter {
public:
    // What a camera sees, and where it lands.
    struct View {
        Vec2 center;
        Vec2 halfSize{1, 1};
        float degrees = 0;
        RenderTarget* target = nullptr; // null: the window
        int targetWidth = 1, targetHeight = 1;
        Rect viewport{0, 0, 1, 1};       // share of the target, from its lower left
        std::optional<Color> background; // fills the viewport first
    };

    void Begin(const View& view);
    void End(); // everything reaches the target now

    // For all that follows; null draws colours as they are.
    void SetMaterial(const Material* material);

    // How opaque all that follows is.
    float Opacity() const { return m_opacity; }
    void SetOpacity(float opacity) { m_opacity = opacity; }

    // At its own size, around its pivot.
    void Draw(const Sprite& sprite, const Affine& place, Color color = {});
    // Stretched into the rectangle, in nine parts when it has a border.
    void Draw(const Sprite& sprite, const Rect& rect, const Affine& place, Color color = {},
              float unitsPerPixel = 1);
    void Draw(const TextLayout& text, const Affine& place, Color tint = {});
    void Draw(const Geometry& geometry, Texture* texture, const Affine& place, Color tint = {});
    void Fill(const Rect& rect, const Affine& place, Color color);

    // Nothing is drawn outside the rectangle; inner ones only narrow it. For upright rectangles.
    void PushClip(const Rect& rect, const Affine& place);
    void PopClip();

    // What is drawn between the first two calls is a stencil for all until PopMask. Masks nest.
    void BeginMask();
    void EndMask();
    void PopMask();

    // Pixels of the screen that one unit of the place covers.
    float PixelsPerUnit(const Affine& place) const;
    const View& GetView() const { return m_view; }

private:
    struct PackedVertex {
        Vec2 position, uv;
        std::uint8_t color[4]; // multiplied by alpha
        std::int16_t tone[4];  // hue, saturation, value in steps of 1/2048
    };
    enum class Stencil : std::uint8_t { Test, Raise, Lower };
    struct State {
        Texture* texture = nullptr;
        int clip[4] = {}; // left, bottom, right, top pixel
        std::uint8_t maskLevel = 0;
        Stencil stencil = Stencil::Test;
        bool toned = false; // hue, saturation or value aren't neutral
        bool operator==(const State&) const = default;
    };
    struct Batch {
        State state;
        std::size_t firstIndex, indexCount;
    };

    // Starts or continues a batch; returns the number of the next vertex.
    std::uint32_t Continue(Texture* texture, bool toned);
    void AddVertex(Vec2 position, Vec2 uv, Color color);
    void AddQuad(Texture* texture, const Rect& rect, const Rect& uv, const Affine& place, Color color);
    struct LetterGrid {
        float pictureScale; // pixels that one unit of the text takes in the letters' pictures
        bool sharp;         // each pixel of a picture falls on one of the target
        Vec2 corner;        // of the text, in whole pixels
    };
    LetterGrid GridFor(const TextLayout& text, const Affine& place) const;
    void DrawLetters(const TextLayout& text, const Affine& place, const LetterGrid& grid, Color tint,
                     bool outlines);
    Affine PixelGrid() const;       // from the target's pixels to the world
    Vec2 ToPixel(Vec2 world) const; // of the target, from its lower left
    void WholeViewport(int (&clip)[4]) const;
    void ApplyClip(const State& state) const;
    void Send(const Batch& batch) const;

    View m_view;
    bool m_begun = false;
    State m_state;
    std::vector<State> m_outerClips;
    std::vector<PackedVertex> m_vertices;
    std::vector<std::uint32_t> m_indices;
    std::vector<Batch> m_batches;
    Geometry m_scratch;

    float m_opacity = 1;
    // Of the material.
    Color m_tint;
    Vec2 m_uvOffset;
    float m_hue = 0, m_saturation = 1, m_value = 1;
    bool m_toned = false, m_colorIsTone = false, m_additive = false;
};

} // namespace engine
