#pragma once

namespace game {

// Tells that something new was discovered.
class HUD_Button_Discovery {
public:
    static bool WantsToShow();
};

} // namespace game
