#include "engine/draw/gpu/GlContext.h"

#include "engine/base/Errors.h"
#include "engine/draw/gpu/Shaders.h"

#include <SDL.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>

#include <future>
#include <string>

namespace engine::GlContext {
namespace {

bool s_exists = false, s_closed = false;
SDL_GLContext s_context = nullptr; // of the window

struct Windowless {
    EGLDisplay display;
    EGLContext context;

    void MakeCurrent() const {
        if (!eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
            throw InvalidOperation("Can't make an OpenGL ES 3 context without a display");
    }
};
std::future<Windowless> s_prepared;

Windowless CreateWithoutWindow() {
    const EGLDisplay display =
        eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!eglInitialize(display, nullptr, nullptr))
        throw InvalidOperation("Can't start EGL without a display");
    eglBindAPI(EGL_OPENGL_ES_API);
    const EGLint wanted[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    return {display, eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, wanted)};
}

} // namespace

bool Exists() {
    return s_exists;
}

static std::string Fact(GLenum which) {
    const auto* text = s_exists ? reinterpret_cast<const char*>(glGetString(which)) : nullptr;
    return text ? text : "";
}
std::string DeviceName() {
    return Fact(GL_RENDERER);
}
Driver DriverFacts() {
    return {Fact(GL_VENDOR), Fact(GL_VERSION)};
}

void EnsureExists() {
    if (s_exists) return;
    if (s_closed) throw InvalidOperation("The window that was drawn into is closed");
    const Windowless made = s_prepared.valid() ? s_prepared.get() : CreateWithoutWindow();
    eglBindAPI(EGL_OPENGL_ES_API); // each thread has its own
    made.MakeCurrent();
    s_exists = true;
}

void PrepareWithoutWindow() {
    s_prepared = std::async(std::launch::async, [] {
        const Windowless made = CreateWithoutWindow();
        made.MakeCurrent();
        Shaders::Instance();
        eglMakeCurrent(made.display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        return made;
    });
}

void Create(SDL_Window* window) {
    if (s_exists) throw InvalidOperation("The window must come before anything is drawn");
    s_context = SDL_GL_CreateContext(window);
    if (!s_context) throw InvalidOperation(std::string("Can't draw: ") + SDL_GetError());
    SDL_GL_SetSwapInterval(1);
    s_exists = true;
}

void Close() {
    SDL_GL_DeleteContext(s_context); // with all that lives in it
    s_exists = false;
    s_closed = true;
}

} // namespace engine::GlContext
