#pragma once

namespace game {

// The button of the season pass, which says where the season stands.
class Component_UGUI_SeasonPassHUD {
public:
    static void OnDragonPowerChanged(); // some unlocks the pass
};

} // namespace game
