#pragma once

#include "engine/ui/widgets/DropDown.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// A popup with all languages. Choosing one switches at once.
class LanguageSelection : public NGUI_ModalDialog {
    COMPONENT(LanguageSelection, NGUI_ModalDialog)
public:
    engine::Ref<engine::DropDown> mList;
    FIELDS(LanguageSelection, mList)

    // Also for lists elsewhere.
    static void ShowLanguages(engine::DropDown& list);
    static void Choose(const engine::DropDown& list);

    void BT_OkayPressed() { Hide(); }
    METHODS(LanguageSelection, BT_OkayPressed)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void BeginOnFirstFrame() override;

private:
    void ChangeLanguage(int) { Choose(*mList); }
};

} // namespace game
