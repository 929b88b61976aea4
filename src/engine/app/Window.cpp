#include "engine/app/Window.h"

#include "engine/base/Errors.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/Image.h"
#include "engine/input/Input.h"

#include <SDL.h>

#include <algorithm>

namespace engine {
namespace {

constexpr int k_smallest = 320;

KeyPress PressOf(const SDL_Keysym& sym) {
    const bool isDigit = sym.sym >= SDLK_0 && sym.sym <= SDLK_9; // would be read as a key's number
    Key key = isDigit ? Key::None : EnumParse<Key>(SDL_GetKeyName(sym.sym)).value_or(Key::None);
    if (sym.sym == SDLK_AC_BACK) key = Key::Escape;
    if (sym.sym == SDLK_KP_ENTER) key = Key::Return;
    return {key, (sym.mod & KMOD_CTRL) != 0, (sym.mod & KMOD_SHIFT) != 0};
}

} // namespace

Window::Window(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // a finger isn't a mouse besides
    // Without a display SDL falls back to drivers that show nothing.
    const auto shows = [] {
        return std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen" || SDL_getenv("SDL_VIDEODRIVER");
    };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || !shows())
        throw InvalidOperation("There is no display to open a window on");
    Surface::PrepareWindow();
    if (SDL_Rect display; SDL_GetDisplayUsableBounds(0, &display) == 0) {
        if (width > display.w && width <= display.h) std::swap(width, height); // on an upright screen
        width = std::min(width, display.w);
        height = std::min(height, display.h);
    }
    m_window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!m_window) throw InvalidOperation(std::string("Can't open a window: ") + SDL_GetError());
    SDL_SetWindowMinimumSize(m_window, k_smallest, k_smallest);
    m_surface = Surface::Window(m_window);
    MeasureScreen();
}

Window::~Window() {
    m_surface.reset();
    SDL_DestroyWindow(m_window);
}

void Window::SetIcon(const Image& icon) {
    SDL_Surface* pixels =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.Data()), icon.Width(),
                                           icon.Height(), 32, icon.Width() * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(m_window, pixels); // copies them
    SDL_FreeSurface(pixels);
}

void Window::MeasureScreen() {
    Screen::SetSize(m_surface->Width(), m_surface->Height());
    float dots = 0;
    if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(m_window), &dots, nullptr, nullptr) == 0 && dots > 0)
        Screen::SetDotsPerInch(dots);
}

Vec2 Window::ToPixels(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(m_window, &width, &height);
    return Vec2{float(x) / float(width), 1 - float(y) / float(height)} * Screen::Size();
}

void Window::HandleEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) Handle(event);
    PlaceInputMethod();
}

void Window::PlaceInputMethod() {
    if (m_caretPlace == Input::CaretPlace()) return;
    m_caretPlace = Input::CaretPlace();
    int width = 1, height = 1;
    SDL_GetWindowSize(m_window, &width, &height);
    const Vec2 screen = Screen::Size();
    const SDL_Rect place{int(m_caretPlace.x / screen.x * float(width)),
                         int((1 - m_caretPlace.y / screen.y) * float(height)), 1, 1};
    SDL_SetTextInputRect(&place);
}

void Window::WaitForEvent() {
    SDL_Event event;
    if (SDL_WaitEventTimeout(&event, 500)) Handle(event);
}

void Window::Handle(const SDL_Event& event) {
    const auto finger = [&](void (*tell)(int, Vec2)) {
        const int id = int(event.tfinger.fingerId % 1'000'000) + 1; // 0 is the mouse
        tell(id, Vec2{event.tfinger.x, 1 - event.tfinger.y} * Screen::Size());
    };
    const auto button = [&](void (*tell)(int, Vec2)) {
        if (event.button.button == SDL_BUTTON_LEFT)
            tell(InputEvents::k_mouse, ToPixels(event.button.x, event.button.y));
    };
    switch (event.type) {
    case SDL_QUIT:
        m_closed = true;
        break;
    case SDL_WINDOWEVENT:
        HandleChange(event.window.event);
        break;
    case SDL_FINGERDOWN:
        finger(InputEvents::TouchDown);
        break;
    case SDL_FINGERMOTION:
        finger(InputEvents::TouchMove);
        break;
    case SDL_FINGERUP:
        finger(InputEvents::TouchUp);
        break;
    case SDL_MOUSEBUTTONDOWN:
        button(InputEvents::TouchDown);
        break;
    case SDL_MOUSEBUTTONUP:
        button(InputEvents::TouchUp);
        break;
    case SDL_MOUSEMOTION:
        InputEvents::TouchMove(InputEvents::k_mouse, ToPixels(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEWHEEL:
        InputEvents::Wheel({event.wheel.preciseX, event.wheel.preciseY});
        break;
    case SDL_KEYDOWN:
        InputEvents::KeyDown(PressOf(event.key.keysym));
        break;
    case SDL_KEYUP:
        InputEvents::KeyUp(PressOf(event.key.keysym).key);
        break;
    case SDL_TEXTINPUT:
        InputEvents::Text(event.text.text);
        break;
    case SDL_TEXTEDITING:
        InputEvents::Compose(event.edit.text);
        break;
    default:
        break;
    }
}

void Window::HandleChange(int kind) {
    switch (kind) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_MOVED:
        MeasureScreen();
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        m_hidden = true;
        break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
        m_hidden = false;
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        m_unfocused = false;
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        m_unfocused = true;
        InputEvents::CancelTouches();
        break;
    default:
        break;
    }
}

void Window::Raise() {
    SDL_RestoreWindow(m_window);
    SDL_RaiseWindow(m_window);
}

void Window::Draw() {
    m_surface->DrawScene();
    m_surface->Present();
}

} // namespace engine
