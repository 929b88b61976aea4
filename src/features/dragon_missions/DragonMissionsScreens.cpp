#include "features/dragon_missions/DragonMissionsScreens.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/PopupFactory.h"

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

template <class Screen, class... Arguments>
static void ShowDragonMissionsScreen(const char* prefabName, const Arguments&... arguments) {
    engine::Object* screen = engine::Template::Create(
        prefabName, UIPanelManager::GetRootTransform(UIPanelType::UGUI_DragonMissions));
    if (auto* view = screen ? screen->Get<Screen>() : nullptr) view->Show(arguments...);
}

void PopupFactory::ShowDragonMissions(const std::string& worldId) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions>("DragonMissions/ModalDragonMissions",
                                                                 worldId);
}
void PopupFactory::ShowDragonMissionsPrep(const std::string& missionId) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions_MissionPrep>(
        "DragonMissions/ModalDragonMissionPrep", missionId);
}
void PopupFactory::ShowDragonMissionsComplete(const SaveData_DragonMissionInstance& mission,
                                              Action whenClosed) {
    ShowDragonMissionsScreen<Component_UGUI_ModalDragonMissions_MissionComplete>(
        "DragonMissions/ModalDragonMissionComplete", mission, whenClosed);
}

} // namespace game
