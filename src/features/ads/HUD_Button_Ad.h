#pragma once

namespace game {

// Once offered a reward for a video on its own. Today the offers for videos stand where the reward is wanted.
class HUD_Button_Ad {
public:
    static bool WantsToShow() { return false; }
};

} // namespace game
