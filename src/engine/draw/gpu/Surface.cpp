/*
 * Renders a whole frame, either to a render target in memory or to an SDL window, and gives its
 * pixels back. DrawScene sets the screen to the surface's size, lays down a black background and
 * then lets the enabled cameras draw to the same target. The window variant holds the GL context
 * from its construction to its destruction.
 */
#include "engine/draw/gpu/Surface.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/gpu/RenderTarget.h"

#include <SDL.h>
#include <epoxy/gl.h>

namespace engine {
namespace {

class OffscreenSurface final : public Surface {
public:
    OffscreenSurface(int width, int height) : m_target(width, height) {}
    Image Read() override { return m_target.Read(); }
    // There is nothing to show, so this waits until the driver has finished drawing.
    void Present() override { glFinish(); }
    int Width() const override { return m_target.Width(); }
    int Height() const override { return m_target.Height(); }
    RenderTarget* Target() override { return &m_target; }

private:
    RenderTarget m_target;
};

class WindowSurface final : public Surface {
public:
    explicit WindowSurface(SDL_Window* window) : m_window(window) { GlContext::Create(window); }
    ~WindowSurface() override { GlContext::Close(); }

    Image Read() override {
        Image upsideDown(Width(), Height()), image(Width(), Height());
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.Data());
        // OpenGL gives the bottom row first and an Image starts at the top: of 600 rows, row 0
        // comes from row 599.
        for (int y = 0; y < Height(); ++y)
            std::memcpy(image.At(0, y), upsideDown.At(0, Height() - 1 - y), std::size_t(Width()) * 4);
        return image;
    }
    void Present() override { SDL_GL_SwapWindow(m_window); }
    int Width() const override { return Size().first; }
    int Height() const override { return Size().second; }
    RenderTarget* Target() override { return nullptr; }

private:
    // Asked for anew each time, since a window can change its size. These are pixels, which on
    // dense screens can outnumber the window's own units.
    std::pair<int, int> Size() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(m_window, &width, &height);
        return {width, height};
    }
    SDL_Window* m_window;
};

} // namespace

std::unique_ptr<Surface> Surface::Offscreen(int width, int height) {
    return std::make_unique<OffscreenSurface>(width, height);
}
std::unique_ptr<Surface> Surface::Window(SDL_Window* window) {
    return std::make_unique<WindowSurface>(window);
}

void Surface::DrawScene() {
    Screen::SetSize(Width(), Height());
    Painter painter; // cameras may leave parts free
    painter.Begin({.target = Target(),
                   .targetWidth = Width(),
                   .targetHeight = Height(),
                   .background = Color{0, 0, 0, 1}});
    painter.End();
    for (Camera* camera : Camera::Enabled()) camera->Render(Target());
    // Comes after the cameras, so that what they have just bound counts as seen.
    Texture::ForgetUnseen();
}

// SDL uses these values when it makes the window and its context, so later calls don't change an
// existing one. ES 3.0 fits the shaders' "#version 300 es".
void Surface::PrepareWindow() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
}

} // namespace engine
