#pragma once

#include "engine/base/Math.h"
#include "engine/draw/gpu/Surface.h"

#include <memory>
#include <string>

struct SDL_Window;
union SDL_Event;

namespace engine {

class Image;

// The window on the desktop. Hands what the player does there to the input.
class Window {
public:
    Window(const std::string& title, int width, int height); // throws InvalidOperation without a display
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void SetIcon(const Image& icon);
    void HandleEvents();
    void WaitForEvent(); // half a second at most

    bool IsPaused() const { return m_hidden || m_unfocused; }
    bool IsClosed() const { return m_closed; }
    void Raise(); // before all others
    void Draw();

private:
    void Handle(const SDL_Event& event);
    void HandleChange(int kind);
    void MeasureScreen();
    void PlaceInputMethod();
    Vec2 ToPixels(int x, int y) const; // from the window's own points, which count from the top left

    SDL_Window* m_window = nullptr;
    std::unique_ptr<Surface> m_surface;
    Vec2 m_caretPlace;
    bool m_hidden = false, m_unfocused = false, m_closed = false;
};

} // namespace engine
