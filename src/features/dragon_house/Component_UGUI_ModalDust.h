#pragma once

#include "features/dragon_house/Component_UGUI_ModalCurrencyInfo.h"

namespace game {

// What dragon dust is, how to get more, and the way to the shop that takes it.
class Component_UGUI_ModalDust : public Component_UGUI_ModalCurrencyInfo {
    COMPONENT(Component_UGUI_ModalDust, Component_UGUI_ModalCurrencyInfo)
public:
    void BT_CloseTapped() { Hide(); }
    void Onclick_OpenShop();
    METHODS(Component_UGUI_ModalDust, BT_CloseTapped, Onclick_OpenShop)
};

} // namespace game
