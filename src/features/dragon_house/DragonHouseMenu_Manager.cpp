#include "features/dragon_house/DragonHouseMenu_Manager.h"

#include "engine/base/Pending.h"

namespace game {

void DragonHouseMenu_Manager::OpenMenu(TabType, bool) {
    PENDING("the menu of the dragon house, with its shops");
}

} // namespace game
