#pragma once

#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Says whether purchases are switched off on this device, and leads to the switch.
class Modal_NoPurchaseModeEntry : public NGUI_ModalDialog {
    COMPONENT(Modal_NoPurchaseModeEntry, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_currentSettingLabel, m_toggleButtonText;
    FIELDS(Modal_NoPurchaseModeEntry, m_currentSettingLabel, m_toggleButtonText)

    void TogglePressed();
    void ClosePressed() { Hide(); }
    METHODS(Modal_NoPurchaseModeEntry, TogglePressed, ClosePressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

// Switches purchases off or on for whoever can read: a number stands there in words and must be typed.
class Modal_NoPurchaseModeToggle : public NGUI_ModalDialog {
    COMPONENT(Modal_NoPurchaseModeToggle, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> m_headerLabel, m_bodyLabel, m_codeLabel;
    engine::Ref<engine::InputField> m_input;
    FIELDS(Modal_NoPurchaseModeToggle, m_headerLabel, m_bodyLabel, m_codeLabel, m_input)

    void TryEnterValidCode();
    void ClosePressed() { Hide(); }
    METHODS(Modal_NoPurchaseModeToggle, TryEnterValidCode, ClosePressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

private:
    void GenerateNewCode();
    void SetNoPurchaseMode(bool on);

    std::string m_code;
};

} // namespace game
