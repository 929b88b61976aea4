#include "engine/draw/Painter.h"

#include "engine/base/Errors.h"
#include "engine/draw/Font.h"
#include "engine/draw/GlContext.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTarget.h"
#include "engine/draw/Shaders.h"
#include "engine/draw/TextLayout.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine {
namespace {

constexpr float kToneSteps = 2048;

// Buffers that live in the driver for as long as the process.
struct Buffers {
    unsigned vertexArray = 0, vertices = 0, indices = 0;

    Buffers() {
        glGenVertexArrays(1, &vertexArray);
        glGenBuffers(1, &vertices);
        glGenBuffers(1, &indices);
    }
    static const Buffers& Instance() {
        static const Buffers buffers;
        return buffers;
    }
};

std::uint8_t ToByte(float share) {
    return std::uint8_t(Clamp01(share) * 255 + 0.5f);
}
std::int16_t ToTone(float value) {
    return std::int16_t(std::clamp(value, -15.f, 15.f) * kToneSteps);
}

} // namespace

void Painter::Begin(const View& view) {
    if (m_begun) throw InvalidOperation("A view is already being painted");
    m_begun = true;
    m_view = view;
    m_state = {};
    WholeViewport(m_state.clip);
    SetMaterial(nullptr);
    m_opacity = 1;
}

void Painter::End() {
    GlContext::EnsureExists();
    const Shaders& shaders = Shaders::Instance();
    const Buffers& buffers = Buffers::Instance();
    for (const Batch& batch : m_batches)
        batch.state.texture->Bind(); // uploads; may change the bound framebuffer

    glBindFramebuffer(GL_FRAMEBUFFER, m_view.target ? m_view.target->Framebuffer() : 0);
    // Targets keep their top row first, as textures do, so they are drawn upside down.
    const float up = m_view.target ? -1 : 1;
    const Rect& part = m_view.viewport;
    const float bottom = m_view.target ? 1 - part.Top() : part.y;
    glViewport(int(std::lround(part.x * m_view.targetWidth)), int(std::lround(bottom * m_view.targetHeight)),
               int(std::lround(part.width * m_view.targetWidth)),
               int(std::lround(part.height * m_view.targetHeight)));

    const float angle = -m_view.degrees * kPi / 180, c = std::cos(angle), s = std::sin(angle);
    const Vec2 scale{1 / m_view.halfSize.x, up / m_view.halfSize.y};
    const Vec2 x = Vec2{c, s} * scale, y = Vec2{-s, c} * scale;
    const Vec2 origin = -(x * m_view.center.x + y * m_view.center.y);
    for (const ShaderProgram* program : {&shaders.plain, &shaders.tone, &shaders.mask}) {
        glUseProgram(program->id);
        glUniform4f(program->axes, x.x, x.y, y.x, y.y);
        glUniform2f(program->origin, origin.x, origin.y);
    }

    glBindVertexArray(buffers.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_vertices.size() * sizeof(PackedVertex)), m_vertices.data(),
                 GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(m_indices.size() * sizeof(std::uint32_t)),
                 m_indices.data(), GL_STREAM_DRAW);
    const auto attribute = [](unsigned place, int count, GLenum type, bool normalized, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalized, sizeof(PackedVertex),
                              reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(PackedVertex, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(PackedVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(PackedVertex, color));
    attribute(3, 4, GL_SHORT, false, offsetof(PackedVertex, tone));

    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glColorMask(true, true, true, true);
    State whole;
    WholeViewport(whole.clip);
    ApplyClip(whole);
    if (m_view.background) {
        const Color& color = *m_view.background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    const auto masked = [](const Batch& batch) { return batch.state.stencil != Stencil::Test; };
    if (std::any_of(m_batches.begin(), m_batches.end(), masked)) glClear(GL_STENCIL_BUFFER_BIT);

    for (const Batch& batch : m_batches) Send(batch);

    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    m_vertices.clear();
    m_indices.clear();
    m_batches.clear();
    m_outerClips.clear();
    m_begun = false;
}

void Painter::ApplyClip(const State& state) const {
    const auto& [left, bottom, right, top] = state.clip;
    glScissor(left, m_view.target ? m_view.targetHeight - top : bottom, std::max(right - left, 0),
              std::max(top - bottom, 0));
}

void Painter::Send(const Batch& batch) const {
    const State& state = batch.state;
    const bool drawsMask = state.stencil != Stencil::Test;
    const Shaders& shaders = Shaders::Instance();
    glUseProgram((drawsMask ? shaders.mask : state.toned ? shaders.tone : shaders.plain).id);
    glColorMask(!drawsMask, !drawsMask, !drawsMask, !drawsMask);
    if (drawsMask || state.maskLevel > 0) {
        glEnable(GL_STENCIL_TEST);
        // Raising takes pixels from this level to the next, lowering brings the next level back to this.
        if (state.stencil == Stencil::Lower)
            glStencilFunc(GL_LESS, state.maskLevel, 0xff);
        else
            glStencilFunc(GL_EQUAL, state.maskLevel, 0xff);
        const GLenum change = state.stencil == Stencil::Raise   ? GL_INCR
                              : state.stencil == Stencil::Lower ? GL_DECR
                                                                : GL_KEEP;
        glStencilOp(GL_KEEP, GL_KEEP, change);
    } else
        glDisable(GL_STENCIL_TEST);
    ApplyClip(state);
    state.texture->Bind();
    glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(batch.firstIndex * sizeof(std::uint32_t)));
}

void Painter::SetMaterial(const Material* material) {
    static const Material plain;
    if (!material) material = &plain;
    const bool tone = material->GetShader() != Material::Shader::Sprite;
    m_hue = tone ? material->hue : 0;
    m_saturation = tone ? material->saturation : 1;
    m_value = tone ? material->value : 1;
    m_toned = m_hue != 0 || m_saturation != 1 || m_value != 1;
    m_colorIsTone = material->GetShader() == Material::Shader::ColorToHsv;
    m_additive = material->additive;
    m_tint = material->baseColor;
    m_uvOffset = material->offset;
}

std::uint32_t Painter::Continue(Texture* texture, bool toned) {
    static const TexturePtr white = std::make_shared<Texture>(Image(4, 4, {}));
    m_state.texture = texture ? texture : white.get();
    m_state.toned = toned;
    if (m_batches.empty() || !(m_batches.back().state == m_state))
        m_batches.push_back({m_state, m_indices.size(), 0});
    return std::uint32_t(m_vertices.size());
}

void Painter::AddVertex(Vec2 position, Vec2 uv, Color color) {
    color = color * m_tint;
    color.a *= m_opacity;
    float hue = m_hue, saturation = m_saturation, value = m_value;
    if (m_colorIsTone) {
        hue += 1 - color.r;
        saturation *= color.g;
        value *= color.b;
        color = {1, 1, 1, color.a};
    }
    m_vertices.push_back({position,
                          uv + m_uvOffset,
                          {ToByte(color.r * color.a), ToByte(color.g * color.a), ToByte(color.b * color.a),
                           m_additive ? std::uint8_t(0) : ToByte(color.a)},
                          {ToTone(hue), ToTone(saturation), ToTone(value), 0}});
}

void Painter::AddQuad(Texture* texture, const Rect& rect, const Rect& uv, const Affine& place, Color color) {
    const bool colored = color.r != 1 || color.g != 1 || color.b != 1;
    const std::uint32_t first = Continue(texture, m_toned || (m_colorIsTone && colored));
    const Vec2 corner = place.Point({rect.x, rect.y}).XY();
    const Vec2 right = place.right.XY() * rect.width, up = place.up.XY() * rect.height;
    AddVertex(corner, {uv.x, uv.Top()}, color);
    AddVertex(corner + right, {uv.Right(), uv.Top()}, color);
    AddVertex(corner + right + up, {uv.Right(), uv.y}, color);
    AddVertex(corner + up, {uv.x, uv.y}, color);
    m_indices.insert(m_indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    m_batches.back().indexCount += 6;
}

void Painter::Draw(const Sprite& sprite, const Affine& place, Color color) {
    AddQuad(sprite.texture.get(), sprite.Area(), sprite.Uv(), place, color);
}

void Painter::Draw(const Sprite& sprite, const Rect& rect, const Affine& place, Color color,
                   float unitsPerPixel) {
    m_scratch.Clear();
    m_scratch.AddSprite(sprite, rect, color, unitsPerPixel);
    Draw(m_scratch, sprite.texture.get(), place);
}

void Painter::Draw(const Geometry& geometry, Texture* texture, const Affine& place, Color tint) {
    if (geometry.IsEmpty()) return;
    const std::uint32_t first = Continue(texture, m_toned || m_colorIsTone);
    for (const Vertex& vertex : geometry.vertices)
        AddVertex(place.Point(Vec3(vertex.position)).XY(), vertex.uv, vertex.color * tint);
    for (const std::uint32_t index : geometry.indices) m_indices.push_back(first + index);
    m_batches.back().indexCount += geometry.indices.size();
}

void Painter::Fill(const Rect& rect, const Affine& place, Color color) {
    AddQuad(nullptr, rect, {0.5f, 0.5f, 0, 0}, place, color);
}

Vec2 Painter::ToPixel(Vec2 world) const {
    const float angle = -m_view.degrees * kPi / 180, c = std::cos(angle), s = std::sin(angle);
    const Vec2 d = world - m_view.center;
    const Vec2 share{(c * d.x - s * d.y) / m_view.halfSize.x, (s * d.x + c * d.y) / m_view.halfSize.y};
    const Rect& part = m_view.viewport;
    return {(part.x + part.width * (share.x + 1) / 2) * m_view.targetWidth,
            (part.y + part.height * (share.y + 1) / 2) * m_view.targetHeight};
}

float Painter::PixelsPerUnit(const Affine& place) const {
    return place.up.XY().Length() / m_view.halfSize.y / 2 * m_view.viewport.height * m_view.targetHeight;
}

void Painter::WholeViewport(int (&clip)[4]) const {
    const Rect& part = m_view.viewport;
    clip[0] = int(std::lround(part.x * m_view.targetWidth));
    clip[1] = int(std::lround(part.y * m_view.targetHeight));
    clip[2] = int(std::lround(part.Right() * m_view.targetWidth));
    clip[3] = int(std::lround(part.Top() * m_view.targetHeight));
}

void Painter::PushClip(const Rect& rect, const Affine& place) {
    m_outerClips.push_back(m_state);
    const Vec2 a = ToPixel(place.Point({rect.x, rect.y}).XY()),
               b = ToPixel(place.Point({rect.Right(), rect.Top()}).XY());
    int(&clip)[4] = m_state.clip;
    clip[0] = std::max(clip[0], int(std::lround(std::min(a.x, b.x))));
    clip[1] = std::max(clip[1], int(std::lround(std::min(a.y, b.y))));
    clip[2] = std::min(clip[2], int(std::lround(std::max(a.x, b.x))));
    clip[3] = std::min(clip[3], int(std::lround(std::max(a.y, b.y))));
}

void Painter::PopClip() {
    std::copy(std::begin(m_outerClips.back().clip), std::end(m_outerClips.back().clip), m_state.clip);
    m_outerClips.pop_back();
}

void Painter::BeginMask() {
    m_state.stencil = Stencil::Raise;
}
void Painter::EndMask() {
    m_state.stencil = Stencil::Test;
    ++m_state.maskLevel;
}

void Painter::PopMask() {
    --m_state.maskLevel;
    const State outside = m_state;
    m_state.stencil = Stencil::Lower;
    WholeViewport(m_state.clip);
    const float reach = m_view.halfSize.Length();
    Fill({m_view.center.x - reach, m_view.center.y - reach, 2 * reach, 2 * reach}, {}, {});
    m_state = outside;
}

Affine Painter::PixelGrid() const {
    const Rect& part = m_view.viewport;
    const Vec2 unit{2 * m_view.halfSize.x / (part.width * m_view.targetWidth),
                    2 * m_view.halfSize.y / (part.height * m_view.targetHeight)};
    const Vec2 corner = m_view.center - m_view.halfSize -
                        Vec2{part.x * m_view.targetWidth, part.y * m_view.targetHeight} * unit;
    return {{unit.x, 0, 0}, {0, unit.y, 0}, {0, 0, 1}, Vec3(corner)};
}

// Decides how sharp the letters can be.
Painter::LetterGrid Painter::GridFor(const TextLayout& text, const Affine& place) const {
    const auto differ = [](float a, float b) {
        return std::fabs(a - b) > 1e-3f * std::max(std::fabs(a), 1.f);
    };
    TextLayout::Drawn& drawn = text.drawn;
    const Vec2 corner = ToPixel(place.origin.XY());
    const float scale = PixelsPerUnit(place);
    const bool first = drawn.pictureScale == 0;
    const bool grows = !first && differ(scale, drawn.scale);
    const bool moves = !first && (differ(corner.x, drawn.corner.x) || differ(corner.y, drawn.corner.y));
    drawn.corner = corner;
    drawn.scale = scale;
    if (!grows || scale > drawn.pictureScale * 1.4f || scale < drawn.pictureScale * 0.6f)
        drawn.pictureScale = scale;

    const bool upright = m_view.degrees == 0 && place.right.y == 0 && place.up.x == 0 && place.up.y > 0 &&
                         !differ(place.right.x, place.up.y);
    return {drawn.pictureScale, upright && !grows && !moves, {std::round(corner.x), std::round(corner.y)}};
}

void Painter::DrawLetters(const TextLayout& text, const Affine& place, const LetterGrid& grid, Color tint,
                          bool outlines) {
    const float outline = outlines ? text.OutlineWidth() : 0;
    const Affine pixels = PixelGrid();
    for (const TextLayout::Letter& letter : text.Letters()) {
        const int size = std::clamp(int(std::lround(letter.size * grid.pictureScale)), 4, 256);
        const Font::Glyph& glyph = text.GetFont().GetGlyph(letter.letter, letter.weight, size, outline);
        if (!glyph.texture) continue;
        Color color = letter.color;
        if (outlines) color = text.Style().outline.WithAlpha(text.Style().outline.a * letter.color.a);

        const auto area = [&](Vec2 pen, float em) {
            return Rect{pen.x + glyph.area.x * em, pen.y + glyph.area.y * em, glyph.area.width * em,
                        glyph.area.height * em};
        };
        if (grid.sharp && letter.slant == 0) {
            const Vec2 pen = grid.corner + Vec2{std::round(letter.pen.x * grid.pictureScale),
                                                std::round(letter.pen.y * grid.pictureScale)};
            AddQuad(glyph.texture, area(pen, float(size)), glyph.uv, pixels, color * tint);
        } else {
            Affine slanted = place;
            slanted.up += place.right * letter.slant;
            slanted.origin += -place.right * (letter.slant * letter.pen.y);
            AddQuad(glyph.texture, area(letter.pen, letter.size), glyph.uv, slanted, color * tint);
        }
    }
}

void Painter::Draw(const TextLayout& text, const Affine& place, Color tint) {
    for (const TextLayout::Bar& bar : text.Bars())
        if (bar.behind) Fill(bar.area, place, bar.color * tint);
    const LetterGrid grid = GridFor(text, place);
    if (text.OutlineWidth() > 0) DrawLetters(text, place, grid, tint, true);
    DrawLetters(text, place, grid, tint, false);
    for (const TextLayout::Picture& picture : text.Pictures())
        Draw(*picture.sprite, picture.area, place, picture.color * tint);
    for (const TextLayout::Bar& bar : text.Bars())
        if (!bar.behind) Fill(bar.area, place, bar.color * tint);
}

} // namespace engine
