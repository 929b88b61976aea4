#pragma once

#include <string_view>

namespace game {

class GuiManager {
public:
    // Reports a problem in data or calls to developers: a line in the log, nothing for the player.
    static void ErrorMessage(std::string_view message);
};

} // namespace game
