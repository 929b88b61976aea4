#include "data/views/Component_UGUI_ModalDust.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "ui/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalDust)

void Component_UGUI_ModalDust::Onclick_OpenShop() {
    PopupManager::CloseAll();
    PENDING("the dragon house has no shop");
}

} // namespace game
