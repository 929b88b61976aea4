#include "features/dragon_missions/DragonMissionsScreens.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions)
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions_MissionPrep)
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions_MissionComplete)

void Component_UGUI_ModalDragonMissions::Show(const std::string&) {
    PENDING("dragons can't be sent on missions");
}
void Component_UGUI_ModalDragonMissions_MissionPrep::Show(const std::string&) {
    PENDING("dragons can't be sent on missions");
}

void Component_UGUI_ModalDragonMissions_MissionComplete::Show(const SaveData_DragonMissionInstance&, Action) {
    PENDING("dragons can't be sent on missions");
}

} // namespace game
