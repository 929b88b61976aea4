#include "engine/draw/gpu/RenderTarget.h"

#include "engine/base/Errors.h"
#include "engine/draw/Painter.h"
#include "engine/draw/gpu/GlContext.h"

#include <epoxy/gl.h>

namespace engine {

RenderTarget::~RenderTarget() {
    if (!m_framebuffer || !GlContext::Exists()) return;
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_stencil);
}

unsigned RenderTarget::Bind() {
    Framebuffer();
    glBindTexture(GL_TEXTURE_2D, m_id);
    return m_id;
}

unsigned RenderTarget::Framebuffer() {
    if (m_framebuffer) return m_framebuffer;
    GlContext::EnsureExists();
    glGenTextures(1, &m_id);
    glBindTexture(GL_TEXTURE_2D, m_id);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, Width(), Height());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    glGenRenderbuffers(1, &m_stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, m_stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, Width(), Height());

    glGenFramebuffers(1, &m_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_id, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_stencil);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw InvalidOperation("Can't draw into a picture of " + std::to_string(Width()) + " x " +
                               std::to_string(Height()));
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    return m_framebuffer;
}

Image RenderTarget::Read() const {
    Image image(Width(), Height());
    glBindFramebuffer(GL_FRAMEBUFFER, const_cast<RenderTarget*>(this)->Framebuffer());
    glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, image.Data());
    for (std::uint8_t *pixel = image.Data(), *end = pixel + std::size_t(Width()) * Height() * 4; pixel < end;
         pixel += 4)
        if (const int alpha = pixel[3]; alpha > 0 && alpha < 255)
            for (int c = 0; c < 3; ++c)
                pixel[c] = std::uint8_t(std::min(255, (pixel[c] * 255 + alpha / 2) / alpha));
    return image;
}

void RenderTarget::CopyFrom(Texture& source) {
    Painter painter;
    painter.Begin(
        {.target = this, .targetWidth = Width(), .targetHeight = Height(), .background = Color{0, 0, 0, 0}});
    Geometry whole;
    whole.AddQuad({-1, -1, 2, 2}, {0, 0, 1, 1}, {});
    painter.Draw(whole, &source, {});
    painter.End();
}

} // namespace engine
