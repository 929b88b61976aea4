/*
 * Converts between screen pixels, the world of the UI camera and that of the game camera, and
 * writes developer messages to the log. Screen pixels are the link between the two worlds.
 * Conversions that need the game camera return zero values when there is none.
 */
#include "ui/GuiManager.h"

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/logging/ErrorReporting.h"

namespace game {

using namespace engine;

void GuiManager::ErrorMessage(std::string_view message) {
    Log::Warning(message);
}
void GuiManager::ErrorMessage(const std::exception& error, std::string_view message) {
    // The exception is recorded even without a message; only the log line is left out.
    ErrorReporting::RecordException(error);
    if (!message.empty()) Log::Warning(message);
}
void GuiManager::Message(std::string_view message) {
    Log::Info(message);
}

Vec3 GuiManager::GetScreenCenterInScreenSpace() {
    return Vec3(Screen::Size() / 2);
}

Vec3 GuiManager::GetScreenCenterInWorldSpace() {
    const Camera* world = Camera::Main();
    return world ? world->ScreenToWorld(Screen::Size() / 2) : Vec3{};
}

Vec3 GuiManager::GetWorldPositionOfGUI(const Object* widget) {
    const Camera* world = Camera::Main();
    return widget && world ? world->ScreenToWorld(Canvas::UiCamera().WorldToScreen(widget->Position()))
                           : Vec3{};
}

Vec3 GuiManager::GetUIParticleWorldSpacePositionOfGUI(const Object* widget) {
    return widget ? widget->Position() : Vec3{};
}

Rect GuiManager::GetWorldSpaceRectOfScreenByRatio(float startX, float startY, float endX, float endY) {
    const Camera* world = Camera::Main();
    if (!world) return {};
    // Here a is the lower left and b the upper right: x from 0.8 to 0.2 is taken as 0.2 to 0.8.
    const Vec3 a =
        world->ScreenToWorld(Screen::Size() * Vec2{std::min(startX, endX), std::min(startY, endY)});
    const Vec3 b =
        world->ScreenToWorld(Screen::Size() * Vec2{std::max(startX, endX), std::max(startY, endY)});
    return {a.x, a.y, b.x - a.x, b.y - a.y};
}

float GuiManager::GuiPixelsToScreenPixels(float length) {
    // Units in the UI world, divided by the visible height, times the screen's pixels: with
    // orthographicSize 1 and 1440 pixels, 72 gives 0.1 / 2 * 1440 = 72.
    return length * k_NGUI_UIRootScale / (2 * Canvas::UiCamera().orthographicSize) * float(Screen::Height());
}

void GuiManager::StretchBackdropSpriteAcrossScreen(Picture* sprite, const Object* root) {
    const auto* canvas = root ? root->GetInParents<Canvas>() : nullptr;
    if (!sprite || !canvas) return;
    const Vec2 scale = sprite->Owner()->Scale().XY(), whole = canvas->Owner()->Scale().XY();
    const Vec2 size = RectTransform::Of(canvas->Owner())->Size();
    // Dividing by the sprite's own scale, which must not be zero, cancels it out: 1280 at a canvas
    // scale of 0.5 and a sprite scale of 2 gives 320.
    sprite->GetRect().SetSize({size.x * whole.x / scale.x, size.y * whole.y / scale.y});
    sprite->Owner()->SetPosition(canvas->Owner()->Position());
}

} // namespace game
