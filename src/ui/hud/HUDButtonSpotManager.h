#pragma once

#include "engine/base/Enum.h"
#include "ui/hud/HudButton.h"

namespace game {

ENUM(HUDButtonSharedSpotIDs, int, None = 0, Discovery = 1, Ad = 2, DailyGems = 3)

// Three buttons share the last spot of what has an end: gems of the day come first, then videos, then
// discoveries.
class HUDButtonSpotManager {
public:
    // How such a button is registered.
    static HudButtonInfo Describe(HUDButtonSharedSpotIDs id, std::string look,
                                  std::function<bool()> wantsToShow);

    static void UpdateButtonVisibility() { Show(true); }
    static void HideAll() { Show(false); } // until the next update

private:
    static void Show(bool show);

    static inline bool s_areShown = true;
};

} // namespace game
