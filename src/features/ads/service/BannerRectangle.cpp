#include "features/ads/service/BannerRectangle.h"

#include "engine/draw/Screen.h"

namespace game {

namespace Screen = engine::Screen;

bool IsTabletScreen(float inches) {
    return Screen::Size().Length() / Screen::DotsPerInch() > inches;
}

static float ScaleOfBanners() {
    constexpr std::pair<float, float> k_scalesUpTo[]{{120, 0.75f}, {160, 1}, {240, 1.5f}, {320, 2}, {480, 3}};
    for (const auto& [dots, scale] : k_scalesUpTo)
        if (Screen::DotsPerInch() <= dots) return scale;
    return 4;
}

BannerRectangle BannerRectangle::At(BannerPosition position, bool useSafeAreaOnly) {
    const bool isTablet = IsTabletScreen();
    const float scale = ScaleOfBanners();
    BannerRectangle banner;
    banner.Width = int(scale * (isTablet ? 728 : 320));
    banner.Height = int(scale * (isTablet ? 90 : 50));
    banner.X = Screen::Width() / 2 - banner.Width / 2;
    const engine::Rect area =
        useSafeAreaOnly ? Screen::SafeArea() : engine::Rect{0, 0, Screen::Size().x, Screen::Size().y};
    if (position == BannerPosition::TopCenter)
        banner.Y = Screen::Height() - int(area.Top());
    else if (position == BannerPosition::Centered)
        banner.Y = Screen::Height() / 2 - banner.Height / 2;
    else
        banner.Y = Screen::Height() - int(area.y) - banner.Height;
    return banner;
}

} // namespace game
