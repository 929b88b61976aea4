#pragma once

#include <string>

struct SDL_Window;

// The one OpenGL ES 3 context of the process. Textures and shaders live in it.
namespace engine::GlContext {

void EnsureExists(); // without a window, if there is none yet
// Begins it on another thread, since the driver takes long to load: who draws first waits for what is left.
void PrepareWithoutWindow();
void Create(SDL_Window*); // throws InvalidOperation when the driver refuses
void Close();             // with the window; nothing can be drawn afterwards
bool Exists();
std::string DeviceName(); // of what draws; "" without a context
struct Driver {
    std::string vendor, version;
};
Driver DriverFacts();

} // namespace engine::GlContext
