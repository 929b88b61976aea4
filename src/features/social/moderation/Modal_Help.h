#pragma once

#include "engine/ui/widgets/ListView.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

struct ModalHelpDefinition : ModalDialogDefinition {
    explicit ModalHelpDefinition(int first = 1) : ModalDialogDefinition("ModalHelp"), First(first) {}
    int First; // the question that stands at the top
};

// What players ask most, with the answers, and the way to write to us. The texts are Help/Question_1,
// Help/Answer_1 and so on.
class Modal_Help : public NGUI_ModalDialog {
    COMPONENT(Modal_Help, NGUI_ModalDialog)
public:
    engine::Ref<engine::ListView> Questions;
    FIELDS(Modal_Help, Questions)

    void WriteToUsPressed();
    void ClosePressed() { Hide(); }
    METHODS(Modal_Help, WriteToUsPressed, ClosePressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;

protected:
    void OnClosed() override;
};

} // namespace game
