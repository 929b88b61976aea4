#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Energy is missing: fill it up for gems, or play in the camp, which needs none.
class Component_NGUI_ModalDialogNotEnoughChalice : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalDialogNotEnoughChalice, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_costLabel;
    engine::Ref<engine::Picture> m_drawnCurrencyIcon;
    FIELDS(Component_NGUI_ModalDialogNotEnoughChalice, m_costLabel, m_drawnCurrencyIcon)

    void OnPlayCampClicked();
    void OnRefillChalicesClicked();
    METHODS(Component_NGUI_ModalDialogNotEnoughChalice, OnPlayCampClicked, OnRefillChalicesClicked)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void OnEnabled() override;

private:
    engine::Routine UpdateCost();
};

// Offers a video for energy; the definition's confirm action plays it.
class Component_NGUI_ModalEarnChalice : public NGUI_ModalDialog {
    COMPONENT(Component_NGUI_ModalEarnChalice, NGUI_ModalDialog)
public:
    void BT_Confirm();
    void BT_Cancel() { Hide(); }
    METHODS(Component_NGUI_ModalEarnChalice, BT_Confirm, BT_Cancel)

protected:
    void OnClosed() override;

private:
    bool m_isAccepted = false;
};

} // namespace game
