#pragma once

#include "engine/base/Math.h"

#include <exception>
#include <string_view>

namespace engine {
class Object;
class Picture;
} // namespace engine

namespace game {

// Where things of the interface stand in the world, and messages to developers.
class GuiManager {
public:
    static constexpr float k_NGUI_UIRootScale = 1 / 720.f; // of a widget in the UI camera's world
    static constexpr const char* k_SortingLayer_UI = "Screen UI";

    // Reports a problem in data or calls to developers: a line in the log, nothing for the player.
    static void ErrorMessage(std::string_view message);
    static void ErrorMessage(const std::exception& error, std::string_view message = {});
    static void Message(std::string_view message);

    static engine::Vec3 GetScreenCenterInScreenSpace(); // pixels
    static engine::Vec3 GetScreenCenterInWorldSpace();  // of the game camera; zero without one

    // The place in the game camera's world that lies behind a piece of the interface.
    static engine::Vec3 GetWorldPositionOfGUI(const engine::Object* widget);
    // The same for effects over the interface, which the UI camera draws too.
    static engine::Vec3 GetUIParticleWorldSpacePositionOfGUI(const engine::Object* widget);

    // Between two points of the screen, as shares from its lower left, in any order; also beyond it.
    static engine::Rect GetWorldSpaceRectOfScreenByRatio(float startX, float startY, float endX, float endY);
    static float GuiPixelsToScreenPixels(float length);
    static void StretchBackdropSpriteAcrossScreen(engine::Picture* sprite, const engine::Object* root);
};

} // namespace game
