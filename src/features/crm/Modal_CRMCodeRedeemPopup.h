/*
 * Declares the popup for typing a code, with its widgets, its button handlers and the private
 * steps from the first letter to the result.
 */
#pragma once

#include "engine/object/Routine.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/StateLine.h"

namespace game {

// Where the player types a code that the maker gave away. One try for each opening.
class Modal_CRMCodeRedeemPopup : public NGUI_ModalDialog {
    COMPONENT(Modal_CRMCodeRedeemPopup, NGUI_ModalDialog)
public:
    engine::Ref<engine::InputField> CodeInputField;
    engine::Ref<engine::Label> CountLabel;
    engine::Ref<StateLine> Status;
    // CloseButton is hidden from the opening until End, so the popup offers no close button while
    // an answer is awaited.
    engine::Ref<engine::Button> OKButton, CloseButton;
    FIELDS(Modal_CRMCodeRedeemPopup, CodeInputField, CountLabel, Status, OKButton, CloseButton)

    void OnClick_OKButton();
    void Close() { Hide(); }
    METHODS(Modal_CRMCodeRedeemPopup, OnClick_OKButton, Close)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

private:
    void ShowLength(const std::string& code);
    engine::Routine ShowWaiting();
    // The term is a key that gets translated, not the text itself.
    void End(const char* icon, const char* term);
    void Succeeded();
    void Failed();

    // True from the press on OK until End; ShowWaiting looks at it after its delay.
    bool m_isAsking = false;
};

} // namespace game
