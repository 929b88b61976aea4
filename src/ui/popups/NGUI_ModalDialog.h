#pragma once

#include "ui/popups/IModalDialog.h"

namespace game {

// Popups of the older toolkit: they close with a transition, and on an outside tap when their definition says
// so.
class NGUI_ModalDialog : public IModalDialog {
    COMPONENT(NGUI_ModalDialog, IModalDialog)
public:
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Show() override;
    UIPanelType PanelType() const override { return UIPanelType::NGUI_Modal; }
    void SetUpOnCreate() override;

    static void PlayDialogClosedSound();

protected:
    void PlayHide() override;
};

// Popups of the canvas toolkit: they are switched off at once, and outside taps are left to their templates.
class UGUI_ModalDialog : public IModalDialog {
    COMPONENT(UGUI_ModalDialog, IModalDialog)
public:
    void Show() override;
    UIPanelType PanelType() const override { return UIPanelType::UGUI_Modal; }

protected:
    void PlayHide() override;
};

// Those that also close on an outside tap when their definition says so.
class UGUI_UpgradedModalDialog : public UGUI_ModalDialog {
    COMPONENT(UGUI_UpgradedModalDialog, UGUI_ModalDialog)
public:
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void SetUpOnCreate() override;
};

} // namespace game
