#pragma once

#include "engine/draw/gpu/Texture.h"

namespace engine {

// A texture that cameras can draw into.
class RenderTarget final : public Texture {
public:
    RenderTarget(int width, int height) : Texture(width, height) {}
    ~RenderTarget() override;

    Image Read() const override;
    // Draws the other picture over the whole of this one, scaled.
    void CopyFrom(Texture& source);

    unsigned Bind() override;
    unsigned Framebuffer(); // for the painter

private:
    unsigned m_framebuffer = 0, m_stencil = 0;
};

using RenderTargetPtr = std::shared_ptr<RenderTarget>;

} // namespace engine
