#pragma once

#include <string>

namespace game {

// What the screen shows around the board of a level.
class InLevel_UIEventHandler {
public:
    static void ShowBanner(const std::string& textKey);
    static void ShowEggBank();
};

} // namespace game
