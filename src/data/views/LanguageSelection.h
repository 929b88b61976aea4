#pragma once

#include "engine/ui/widgets/DropDown.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// The languages that the texts know; choosing one switches at once.
class LanguageSelection : public NGUI_ModalDialog {
    COMPONENT(LanguageSelection, NGUI_ModalDialog)
public:
    engine::Ref<engine::DropDown> mList;
    FIELDS(LanguageSelection, mList)

    void BT_OkayPressed();
    METHODS(LanguageSelection, BT_OkayPressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void BeginOnFirstFrame() override;

private:
    void Choose(int index);
};

} // namespace game
