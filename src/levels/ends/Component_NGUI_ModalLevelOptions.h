#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Where to from this level: to the world map, to the camp, or back to the beginning.
class Component_NGUI_ModalLevelOptions : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalLevelOptions, NGUI_ModalDialog)
public:
    engine::Ref<engine::Button> ButtonLoadHome, ButtonReset;
    engine::Ref<engine::Label> ReturnCost; // what it takes to come back, with a chalice behind it
    engine::Ref<engine::Object> ReturnChalice;
    engine::Ref<engine::Label> CloseNote; // who only closes the game goes on here for nothing
    FIELDS(Component_NGUI_ModalLevelOptions, ButtonLoadHome, ButtonReset, ReturnCost, ReturnChalice,
           CloseNote)

    void Event_WorldButtonPressed();
    void Event_CampButtonPressed();
    void Event_ResetLevelButtonPressed();
    void Event_CloseBoxPressed();
    METHODS(Component_NGUI_ModalLevelOptions, Event_WorldButtonPressed, Event_CampButtonPressed,
            Event_ResetLevelButtonPressed, Event_CloseBoxPressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

protected:
    void OnClosed() override;
};

} // namespace game
