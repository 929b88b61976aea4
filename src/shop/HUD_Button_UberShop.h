#pragma once

namespace game {

// The shop's button. Its banners invite the player to spend what no longer fits into the wallet.
class HUD_Button_UberShop {
public:
    static void ShowCoinsBanner(bool show);
    static void ShowBricksBanner(bool show);
};

} // namespace game
