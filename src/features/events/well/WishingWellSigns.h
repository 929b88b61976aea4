#pragma once

#include "features/events/well/Component_WishingWell.h"

namespace engine {
class Badge;
class Label;
class Slider;
class StateSwitch;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class TimeLeft;

// The bubble over the well.
class WishingWellPanel : public engine::Component {
    COMPONENT(WishingWellPanel, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Face; // "Coins", "Wish", "Wait"
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Slider> Bar;
    engine::Ref<engine::Label> Paid;
    engine::Ref<TimeLeft> Time;
    engine::Ref<engine::StateSwitch> Pay; // "Give", "Gems", or "None"
    engine::Ref<engine::Badge> Count;     // of what a tap gives
    engine::Ref<engine::Label> Price;
    FIELDS(WishingWellPanel, Face, Icon, Bar, Paid, Time, Pay, Count, Price)

    void OnClick_GiveNow();
    void OnClick_PayToRefresh();
    METHODS(WishingWellPanel, OnClick_GiveNow, OnClick_PayToRefresh)

    void Show(Component_WishingWell::WWState state);
};
// Call it again and again.
void ShowWishingWellPanel(DrawnObject& well, Component_WishingWell::WWState state);

// The card beside the board: the wish, or what the well waits for.
class Component_WishingWell_HUD : public engine::Component {
    COMPONENT(Component_WishingWell_HUD, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // "MergeGoal", "Loading"
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> Text;
    FIELDS(Component_WishingWell_HUD, Look, Icon, Text)

    void OnClick();
    METHODS(Component_WishingWell_HUD, OnClick)

    void Tick() override;
};

} // namespace game
