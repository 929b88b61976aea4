#pragma once

#include "features/shop/window/ShopBasket.h"

namespace game {

// What was bought or taken from the shelves, and has no place in the rooms yet. A tap puts it there.
class DragonHouse_Component_Basket_HUD : public engine::Component {
    COMPONENT(DragonHouse_Component_Basket_HUD, engine::Component)
public:
    engine::Ref<ShopBasket> _basket;
    engine::Ref<engine::Object> BasketTooltipContainer; // the rooms are full
    FIELDS(DragonHouse_Component_Basket_HUD, _basket, BasketTooltipContainer)

    void BT_BasketTap();
    void BT_BasketTooltipDismiss();
    METHODS(DragonHouse_Component_Basket_HUD, BT_BasketTap, BT_BasketTooltipDismiss)

    void Tick() override;

private:
    int m_shown = -1;
};

} // namespace game
