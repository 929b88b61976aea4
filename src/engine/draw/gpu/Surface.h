#pragma once

#include "engine/draw/gpu/Image.h"

#include <memory>

struct SDL_Window;

namespace engine {

class RenderTarget;

// Where the finished frame goes: a window, or memory when there is no display. The drawing code is the same.
class Surface {
public:
    static std::unique_ptr<Surface> Offscreen(int width, int height);
    // The window needs SDL_WINDOW_OPENGL; call PrepareWindow before making it.
    static std::unique_ptr<Surface> Window(SDL_Window* window);
    static void PrepareWindow();

    virtual ~Surface() = default;

    // Draws what every camera sees, in their order. The screen takes this surface's size.
    void DrawScene();
    virtual Image Read() = 0;      // the frame as it stands; call it before Present
    virtual void Present() = 0;    // shows the frame
    virtual int Width() const = 0; // in pixels
    virtual int Height() const = 0;
    virtual RenderTarget* Target() = 0; // null: the window itself
};

} // namespace engine
