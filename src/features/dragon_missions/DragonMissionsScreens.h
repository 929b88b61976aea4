#pragma once

#include "engine/object/Component.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <string>

// The screens of the dragon missions. They lie below the popups of the queue.
namespace game {

struct SaveData_DragonMissionInstance;

// The missions of one world.
class Component_UGUI_ModalDragonMissions : public engine::Component {
    COMPONENT(Component_UGUI_ModalDragonMissions, engine::Component)
public:
    void Show(const std::string& worldId);
};

// Chooses the dragons for a mission.
class Component_UGUI_ModalDragonMissions_MissionPrep : public engine::Component {
    COMPONENT(Component_UGUI_ModalDragonMissions_MissionPrep, engine::Component)
public:
    void Show(const std::string& missionId);
};

// Uncovers what a mission has brought.
class Component_UGUI_ModalDragonMissions_MissionComplete : public engine::Component {
    COMPONENT(Component_UGUI_ModalDragonMissions_MissionComplete, engine::Component)
public:
    void Show(const SaveData_DragonMissionInstance& mission, Action whenClosed);
};

} // namespace game
