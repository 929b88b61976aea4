#pragma once

#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// What dragon dust is, and the way to the shop that takes it.
class Component_UGUI_ModalDust : public UGUI_ModalDialog {
    COMPONENT(Component_UGUI_ModalDust, UGUI_ModalDialog)
public:
    void BT_CloseTapped() { Hide(); }
    void Onclick_OpenShop();
    METHODS(Component_UGUI_ModalDust, BT_CloseTapped, Onclick_OpenShop)
};

} // namespace game
