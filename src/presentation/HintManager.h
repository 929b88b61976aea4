#pragma once

namespace game {

// The player's choice whether the events of the dens show which objects could merge.
class HintManager {
public:
    static bool GetDenHintsActive();
    static void ToggleDenHints();
};

} // namespace game
