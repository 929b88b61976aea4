#pragma once

namespace game {

// Offers a reward for watching a video.
class HUD_Button_Ad {
public:
    static bool WantsToShow();
};

} // namespace game
