#pragma once

#include "engine/base/Math.h"

#include <string_view>

namespace engine {
class Object;
}

namespace game {

class GuiManager {
public:
    // Reports a problem in data or calls to developers: a line in the log, nothing for the player.
    static void ErrorMessage(std::string_view message);
    // The point of the board that a piece of the UI covers.
    static engine::Vec3 GetWorldPositionOfGUI(const engine::Object* uiObject);
};

} // namespace game
