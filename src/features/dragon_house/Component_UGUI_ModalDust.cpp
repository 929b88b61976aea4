/*
 * Leads from the dust popup to the dragon house's Shop tab, closing all open popups before the
 * menu is opened.
 */
#include "features/dragon_house/Component_UGUI_ModalDust.h"

#include "engine/object/Register.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalDust)

void Component_UGUI_ModalDust::Onclick_OpenShop() {
    PopupManager::CloseAll();
    DragonHouseMenu_Manager::OpenMenu(DragonHouseMenu_Manager::TabType::Shop, false);
}

} // namespace game
