#include "engine/draw/gpu/DrawBatches.h"

#include "engine/draw/gpu/BindTogether.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/gpu/RenderTarget.h"
#include "engine/draw/gpu/Shaders.h"

#include <epoxy/gl.h>

#include <cstddef>

namespace engine {
namespace {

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

// Targets keep their top row first, as textures do, so they are drawn upside down.
int LowestRow(const View& view, const PixelArea& area) {
    return view.target ? view.targetHeight - area.top : area.bottom;
}

void ClipTo(const View& view, const PixelArea& area) {
    glScissor(area.left, LowestRow(view, area), std::max(area.right - area.left, 0),
              std::max(area.top - area.bottom, 0));
}

void SetTarget(const View& view) {
    glBindFramebuffer(GL_FRAMEBUFFER, view.target ? view.target->Framebuffer() : 0);
    const PixelArea area = view.Pixels();
    glViewport(area.left, LowestRow(view, area), area.right - area.left, area.top - area.bottom);

    const Vec2 scale{1 / view.halfSize.x, (view.target ? -1 : 1) / view.halfSize.y};
    const Vec2 x = view.Turned({1, 0}) * scale, y = view.Turned({0, 1}) * scale;
    const Vec2 origin = -(x * view.center.x + y * view.center.y);
    const Shaders& shaders = Shaders::Instance();
    for (const ShaderProgram* program : {&shaders.plain, &shaders.tone, &shaders.mask}) {
        glUseProgram(program->id);
        glUniform4f(program->axes, x.x, x.y, y.x, y.y);
        glUniform2f(program->origin, origin.x, origin.y);
    }
}

void Upload(const DrawBatches& batches) {
    using Vertex = DrawBatches::Vertex;
    const Buffers& buffers = Buffers::Instance();
    glBindVertexArray(buffers.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, buffers.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(batches.vertices.size() * sizeof(Vertex)),
                 batches.vertices.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(batches.indices.size() * sizeof(std::uint32_t)),
                 batches.indices.data(), GL_STREAM_DRAW);
    const auto attribute = [](unsigned place, int count, GLenum type, bool normalized, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalized, sizeof(Vertex),
                              reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(3, 4, GL_SHORT, false, offsetof(Vertex, tone));
}

void ApplyState(const DrawBatches::State& state) {
    using Stencil = DrawBatches::Stencil;
    const bool drawsMask = state.stencil != Stencil::Test;
    const Shaders& shaders = Shaders::Instance();
    glUseProgram((drawsMask ? shaders.mask : state.toned ? shaders.tone : shaders.plain).id);
    glColorMask(!drawsMask, !drawsMask, !drawsMask, !drawsMask);
    state.texture->Bind();
    if (!drawsMask && state.maskLevel == 0) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    // Raising takes pixels from this level to the next, lowering brings the next level back to this.
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(state.stencil == Stencil::Lower ? GL_LESS : GL_EQUAL, state.maskLevel, 0xff);
    const GLenum change = state.stencil == Stencil::Raise ? GL_INCR : GL_DECR;
    glStencilOp(GL_KEEP, GL_KEEP, drawsMask ? change : GL_KEEP);
}

} // namespace

void DrawBatches::Send(const View& view) const {
    GlContext::EnsureExists();
    std::vector<Texture*> textures;
    for (const Batch& batch : batches) textures.push_back(batch.state.texture);
    BindTogether(textures); // first, for uploads may leave another target bound
    SetTarget(view);
    Upload(*this);

    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glEnable(GL_SCISSOR_TEST);
    ClipTo(view, view.Pixels());
    glColorMask(true, true, true, true);
    if (view.background) {
        const Color& color = *view.background;
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    const auto drawsMask = [](const Batch& batch) { return batch.state.stencil != Stencil::Test; };
    if (std::any_of(batches.begin(), batches.end(), drawsMask)) glClear(GL_STENCIL_BUFFER_BIT);

    for (const Batch& batch : batches) {
        ApplyState(batch.state);
        ClipTo(view, batch.state.clip);
        glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(batch.firstIndex * sizeof(std::uint32_t)));
    }
    glDisable(GL_SCISSOR_TEST);
}

void DrawBatches::Clear() {
    vertices.clear();
    indices.clear();
    batches.clear();
}

} // namespace engine
