#pragma once

#include "engine/draw/View.h"
#include "engine/draw/gpu/DrawBatches.h"
#include "engine/draw/gpu/Geometry.h"

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

class Material;
class TextLayout;

// Paints shapes over one another, in the order of the calls, and sends them to the driver in few batches.
// Positions are transformed by `place`; its z doesn't matter.
class Painter {
public:
    void Begin(const View& view);
    void End(); // everything reaches the target now; textures must live until then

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
    // The change gets each letter, but not its outline, and the room that the whole text fills.
    using LetterChange = std::function<void(Geometry& letter, const Rect& text)>;
    void Draw(const TextLayout& text, const Affine& place, Color tint = {}, const LetterChange& change = {});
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
                     bool outlines, const LetterChange& change = {});

    View m_view;
    DrawBatches m_drawn;
    DrawBatches::State m_state;
    std::vector<PixelArea> m_outerClips;
    Geometry m_scratch;

    float m_opacity = 1;
    // Of the material.
    Color m_tint;
    Vec2 m_uvOffset;
    float m_hue = 0, m_saturation = 1, m_value = 1;
    bool m_toned = false, m_colorIsTone = false, m_additive = false;
};

} // namespace engine
