#pragma once

#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;
class Monster;

// Asks whether the player wants to watch a video that wakes the dragon.
class ModalWakeDragonDefinition : public ModalDialogDefinition {
public:
    explicit ModalWakeDragonDefinition(const Monster& dragon);

    const MatchObjectDefinition& Kind;
    std::string Name, Description;
};

// Exactly one of the definition's callbacks runs, after the dialog has closed.
class Component_NGUI_ModalWakeDragon : public ModalView<ModalWakeDragonDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalWakeDragon, NGUI_ModalDialog)

public:
    engine::Ref<engine::Label> Header, DragonDescriptionLabel;
    engine::Ref<Component_UGUI_DrawnObjectIcon> DragonIcon;
    FIELDS(Component_NGUI_ModalWakeDragon, Header, DragonDescriptionLabel, DragonIcon)

    void OnConfirm();
    void OnCancel() { Hide(); }
    METHODS(Component_NGUI_ModalWakeDragon, OnConfirm, OnCancel)

protected:
    void Fill(const ModalWakeDragonDefinition& definition) override;
    void OnClosed() override {
        Run(m_confirmed ? m_definition->ConfirmCallback : m_definition->CloseCallback);
    }

private:
    bool m_confirmed = false;
};

} // namespace game
