#pragma once

#include "engine/ui/widgets/Label.h"
#include "ui/UIUtils.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// A popup whose texts stand in its template, with a confirm button and a closing one. Enough for many.
template <class Toolkit> class PlainDialog : public Toolkit {
public:
    std::string HeaderTerm, BodyTerm;
    engine::Ref<engine::Label> Header, Body;
    FIELDS(PlainDialog, HeaderTerm, BodyTerm, Header, Body)

    void BT_OkayPressed() {
        Run(this->m_definition->ConfirmCallback);
        this->Hide();
    }
    void BT_ClosePressed() {
        Run(this->m_definition->CloseCallback);
        this->Hide();
    }
    METHODS(PlainDialog, BT_OkayPressed, BT_ClosePressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

class Component_NGUI_ModalPlain : public PlainDialog<NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalPlain, NGUI_ModalDialog)
};
class Component_UGUI_ModalPlain : public PlainDialog<UGUI_ModalDialog> {
    COMPONENT(Component_UGUI_ModalPlain, UGUI_ModalDialog)
};

// A picture of what is new. How often it was shown is remembered.
class Modal_HypePopup : public PlainDialog<NGUI_ModalDialog> {
    COMPONENT(Modal_HypePopup, NGUI_ModalDialog)
public:
    static constexpr const char* k_shownKey = "hypePopupShown";
    void Show() override;

protected:
    void OnClosed() override;
};

} // namespace game
