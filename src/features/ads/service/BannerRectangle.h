#pragma once

#include "features/ads/service/AdEvents.h"

namespace game {

// Where a banner lies, in pixels from the upper left. Its size goes by the screen's dots per inch.
struct BannerRectangle {
    int X = 0, Y = 0, Width = 0, Height = 0;

    // Only in the safe area: not under a notch.
    static BannerRectangle At(BannerPosition position, bool useSafeAreaOnly);
};

// Its diagonal is longer.
bool IsTabletScreen(float inches = 6);

} // namespace game
