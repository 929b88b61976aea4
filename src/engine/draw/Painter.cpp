/*
 * Collects a picture as vertices, indices and batches between Begin and End, which sends them all
 * at once. Shapes pass through Continue, which opens a new batch when the texture, clip, stencil
 * or toning differs from the last one, and through AddVertex, which applies the current material
 * and opacity. Text first goes to GridFor, which chooses the size of the glyphs and whether they
 * snap to pixels, and then to DrawLetters, which turns them into quads.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Material.h"
#include "engine/draw/text/Font.h"
#include "engine/draw/text/TextLayout.h"

namespace engine {
namespace {

// Tones travel as 16-bit whole numbers. The limit of 15 becomes 30720, just inside the range, so a
// larger step or limit would overflow.
constexpr float k_toneSteps = 2048;

std::uint8_t ToByte(float share) {
    return std::uint8_t(Clamp01(share) * 255 + 0.5f);
}
std::int16_t ToTone(float value) {
    return std::int16_t(std::clamp(value, -15.f, 15.f) * k_toneSteps);
}

} // namespace

void Painter::Begin(const View& view) {
    m_view = view;
    m_drawn.Clear();
    m_outerClips.clear();
    m_state = {};
    m_state.clip = view.Pixels();
    m_opacity = 1;
    SetMaterial(nullptr);
}

void Painter::End() {
    m_drawn.Send(m_view);
}

void Painter::SetMaterial(const Material* material) {
    static const Material plain;
    if (!material) material = &plain;
    const bool tone = material->GetShader() != Material::Shader::Sprite;
    m_hue = tone ? material->hue : 0;
    m_saturation = tone ? material->saturation : 1;
    m_value = tone ? material->value : 1;
    // An "HSV" material with neutral values counts as untoned and can share a batch with plain
    // sprites.
    m_toned = m_hue != 0 || m_saturation != 1 || m_value != 1;
    m_colorIsTone = material->GetShader() == Material::Shader::ColorToHsv;
    m_additive = material->additive;
    m_tint = material->baseColor;
    m_uvOffset = material->offset;
}

// Call it before adding a shape's vertices: it returns the index that the first of them will get.
std::uint32_t Painter::Continue(Texture* texture, bool toned) {
    // Stands in for a null texture, so that shapes without one take the same path.
    static const TexturePtr white = std::make_shared<Texture>(Image(4, 4, {}));
    m_state.texture = texture ? texture : white.get();
    m_state.toned = toned;
    if (m_drawn.batches.empty() || !(m_drawn.batches.back().state == m_state))
        m_drawn.batches.push_back({m_state, m_drawn.indices.size(), 0});
    return std::uint32_t(m_drawn.vertices.size());
}

void Painter::AddVertex(Vec2 position, Vec2 uv, Color color) {
    color = color * m_tint;
    color.a *= m_opacity;
    float hue = m_hue, saturation = m_saturation, value = m_value;
    // Here the colour is a tone: red 0.75 adds a quarter turn of hue, green and blue scale
    // saturation and value. It then becomes white, so that it doesn't tint as well.
    if (m_colorIsTone) {
        hue += 1 - color.r;
        saturation *= color.g;
        value *= color.b;
        color = {1, 1, 1, color.a};
    }
    // Colours are multiplied by their alpha beforehand. Additive ones carry alpha 0, which in
    // premultiplied blending takes nothing away from what is behind, so they need no batch state
    // of their own.
    m_drawn.vertices.push_back({position,
                                uv + m_uvOffset,
                                {ToByte(color.r * color.a), ToByte(color.g * color.a),
                                 ToByte(color.b * color.a), m_additive ? std::uint8_t(0) : ToByte(color.a)},
                                {ToTone(hue), ToTone(saturation), ToTone(value), 0}});
}

void Painter::AddQuad(Texture* texture, const Rect& rect, const Rect& uv, const Affine& place, Color color) {
    const bool colored = color.r != 1 || color.g != 1 || color.b != 1;
    const std::uint32_t first = Continue(texture, m_toned || (m_colorIsTone && colored));
    // One corner and two edges give the other three corners, as an affine place keeps the sides
    // parallel.
    const Vec2 corner = place.Point({rect.x, rect.y}).XY();
    const Vec2 right = place.right.XY() * rect.width, up = place.up.XY() * rect.height;
    AddVertex(corner, {uv.x, uv.Top()}, color);
    AddVertex(corner + right, {uv.Right(), uv.Top()}, color);
    AddVertex(corner + right + up, {uv.Right(), uv.y}, color);
    AddVertex(corner + up, {uv.x, uv.y}, color);
    m_drawn.indices.insert(m_drawn.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    m_drawn.batches.back().indexCount += 6;
}

void Painter::Draw(const Sprite& sprite, const Affine& place, Color color) {
    AddQuad(sprite.texture.get(), sprite.Area(), sprite.Uv(), place, color);
}

void Painter::Draw(const Sprite& sprite, const Rect& rect, const Affine& place, Color color,
                   float unitsPerPixel) {
    // A bordered sprite can be several quads, so it is built as geometry first. The colour is
    // already in its vertices.
    m_scratch.Clear();
    m_scratch.AddSprite(sprite, rect, color, unitsPerPixel);
    Draw(m_scratch, sprite.texture.get(), place);
}

void Painter::Draw(const Geometry& geometry, Texture* texture, const Affine& place, Color tint) {
    if (geometry.IsEmpty()) return;
    const std::uint32_t first = Continue(texture, m_toned || m_colorIsTone);
    for (const Vertex& vertex : geometry.vertices)
        AddVertex(place.Point(Vec3(vertex.position)).XY(), vertex.uv, vertex.color * tint);
    // A geometry counts its vertices from 0, so index 2 becomes 102 when 100 vertices came before.
    for (const std::uint32_t index : geometry.indices) m_drawn.indices.push_back(first + index);
    m_drawn.batches.back().indexCount += geometry.indices.size();
}

void Painter::Fill(const Rect& rect, const Affine& place, Color color) {
    // The uv has no size, so all corners read the same point in the middle of the texture.
    AddQuad(nullptr, rect, {0.5f, 0.5f, 0, 0}, place, color);
}

float Painter::PixelsPerUnit(const Affine& place) const {
    // The view is twice halfSize.y high: with half size 5, a full viewport and 1000 pixels, one
    // unit at scale 1 takes 100 pixels.
    return place.up.XY().Length() / m_view.halfSize.y / 2 * m_view.viewport.height * m_view.targetHeight;
}

void Painter::PushClip(const Rect& rect, const Affine& place) {
    PixelArea& clip = m_state.clip;
    m_outerClips.push_back(clip);
    const Vec2 a = m_view.ToPixel(place.Point({rect.x, rect.y}).XY());
    const Vec2 b = m_view.ToPixel(place.Point({rect.Right(), rect.Top()}).XY());
    // Cut with the clip outside, so an inner clip can only make the area smaller. The min and max
    // put the corners in order when the place is mirrored.
    clip = {std::max(clip.left, int(std::lround(std::min(a.x, b.x)))),
            std::max(clip.bottom, int(std::lround(std::min(a.y, b.y)))),
            std::min(clip.right, int(std::lround(std::max(a.x, b.x)))),
            std::min(clip.top, int(std::lround(std::max(a.y, b.y))))};
}

void Painter::PopClip() {
    // Needs a PushClip before it, whose outer clip comes back here.
    m_state.clip = m_outerClips.back();
    m_outerClips.pop_back();
}

void Painter::BeginMask() {
    // What is drawn from here to EndMask shapes the mask. EndMask then raises the level, and later
    // drawing is tested against it until PopMask.
    m_state.stencil = DrawBatches::Stencil::Raise;
}
void Painter::EndMask() {
    m_state.stencil = DrawBatches::Stencil::Test;
    ++m_state.maskLevel;
}

void Painter::PopMask() {
    // Lowered before the state is saved, so that the state put back belongs to the level outside.
    // The fill covers the whole view without a clip, since the mask may have been drawn under a
    // different one.
    --m_state.maskLevel;
    const DrawBatches::State outside = m_state;
    m_state.stencil = DrawBatches::Stencil::Lower;
    m_state.clip = m_view.Pixels();
    const float reach = m_view.halfSize.Length();
    Fill({m_view.center.x - reach, m_view.center.y - reach, 2 * reach, 2 * reach}, {}, {});
    m_state = outside;
}

// Decides how sharp the letters can be.
Painter::LetterGrid Painter::GridFor(const TextLayout& text, const Affine& place) const {
    const auto differ = [](float a, float b) {
        return std::fabs(a - b) > 1e-3f * std::max(std::fabs(a), 1.f);
    };
    TextLayout::Drawn& drawn = text.drawn;
    const Vec2 corner = m_view.ToPixel(place.origin.XY());
    const float scale = PixelsPerUnit(place);
    // The layout remembers its last corner and scale between drawings; a pictureScale of 0 means
    // it has none yet.
    const bool first = drawn.pictureScale == 0;
    const bool grows = !first && differ(scale, drawn.scale);
    const bool moves = !first && (differ(corner.x, drawn.corner.x) || differ(corner.y, drawn.corner.y));
    drawn.corner = corner;
    drawn.scale = scale;
    // While the scale changes, the old glyphs are stretched, which saves making new ones at each
    // step. From 20 pixels per unit, 27 still stretches them and 29 asks for new ones. Once the
    // scale rests, it is taken over exactly.
    if (!grows || scale > drawn.pictureScale * 1.4f || scale < drawn.pictureScale * 0.6f)
        drawn.pictureScale = scale;

    // Only text that is unturned, evenly scaled and at rest snaps to pixels; moving text would
    // jump from one pixel to the next.
    const bool upright = m_view.degrees == 0 && place.right.y == 0 && place.up.x == 0 && place.up.y > 0 &&
                         !differ(place.right.x, place.up.y);
    return {drawn.pictureScale, upright && !grows && !moves, {std::round(corner.x), std::round(corner.y)}};
}

void Painter::DrawLetters(const TextLayout& text, const Affine& place, const LetterGrid& grid, Color tint,
                          bool outlines, const LetterChange& change) {
    const float outline = outlines ? text.OutlineWidth() : 0;
    const Affine pixels = m_view.FromPixels();
    for (const TextLayout::Letter& letter : text.Letters()) {
        const int wanted = int(std::lround(letter.size * grid.pictureScale));
        // A size changed by these limits no longer matches the screen, so such a letter takes the
        // stretched path below.
        const int size = std::clamp(wanted, 4, 256);
        const Font::Glyph& glyph = text.GetFont().GetGlyph(letter.letter, letter.weight, size, outline);
        if (!glyph.texture) continue;
        Color color = letter.color;
        if (outlines) color = text.Style().outline.WithAlpha(text.Style().outline.a * letter.color.a);

        // The whole area comes in the same coordinates as the letter, pixels when sharp and the
        // text's own units otherwise, so a change has to reckon relative to it.
        const auto draw = [&](const Rect& area, const Affine& where, const Rect& whole) {
            if (!change) return AddQuad(glyph.texture, area, glyph.uv, where, color * tint);
            Geometry shape;
            shape.AddQuad(area, glyph.uv, color);
            change(shape, whole);
            Draw(shape, glyph.texture, where, tint);
        };
        const auto area = [&](Vec2 pen, float em) {
            return Rect{pen.x + glyph.area.x * em, pen.y + glyph.area.y * em, glyph.area.width * em,
                        glyph.area.height * em};
        };
        if (grid.sharp && size == wanted && letter.slant == 0) {
            // The pen goes to a whole pixel: 1.33 units at 20 pixels per unit is 26.6 and becomes
            // 27. FromPixels then leads back to the world.
            const Vec2 pen = grid.corner + Vec2{std::round(letter.pen.x * grid.pictureScale),
                                                std::round(letter.pen.y * grid.pictureScale)};
            const Rect& whole = text.Area();
            draw(area(pen, float(size)), pixels,
                 {grid.corner.x + whole.x * grid.pictureScale, grid.corner.y + whole.y * grid.pictureScale,
                  whole.width * grid.pictureScale, whole.height * grid.pictureScale});
        } else {
            // Leans the letter about its own pen: with slant 0.2 and the pen at height 3, the new
            // up shifts it by 0.6 and the origin takes 0.6 back.
            Affine slanted = place;
            slanted.up += place.right * letter.slant;
            slanted.origin += -place.right * (letter.slant * letter.pen.y);
            draw(area(letter.pen, letter.size), slanted, text.Area());
        }
    }
}

void Painter::Draw(const TextLayout& text, const Affine& place, Color tint, const LetterChange& change) {
    for (const TextLayout::Bar& bar : text.Bars())
        if (bar.behind) Fill(bar.area, place, bar.color * tint);
    // Asked once for both passes, because GridFor stores the new corner and scale: a second call
    // would take moving text to be at rest.
    const LetterGrid grid = GridFor(text, place);
    // All outlines come before the first letter, so none of them covers a neighbour's face.
    if (text.OutlineWidth() > 0) DrawLetters(text, place, grid, tint, true);
    DrawLetters(text, place, grid, tint, false, change);
    for (const TextLayout::Picture& picture : text.Pictures())
        Draw(*picture.sprite, picture.area, place, picture.color * tint);
    for (const TextLayout::Bar& bar : text.Bars())
        if (!bar.behind) Fill(bar.area, place, bar.color * tint);
}

} // namespace engine
