/*
 * Fills the help dialog with numbered questions and answers, as many as the localized texts hold,
 * and puts the definition's question at the top. Writing to us sends the facts about the player
 * first and then the feedback mail, and closing asks again for the count of unread answers.
 */
#include "features/social/moderation/Modal_Help.h"

#include "data/Globals.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/moderation/VGHelpshiftDelegate.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "texts/Localization.h"

namespace game {

REGISTER_COMPONENT(Modal_Help)

void Modal_Help::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (!Questions) return;
    const auto term = [](const char* part, int number) {
        return std::string("Help/") + part + "_" + std::to_string(number);
    };
    const auto* own = dynamic_cast<const ModalHelpDefinition*>(definition.get());
    const int first = own ? own->First : 1;
    for (int row = 0;; ++row) {
        // With First 7 the rows show questions 7, 1, 2, 3, 4, 5, 6, 8, 9. The numbers must run
        // without a gap, as the first missing one ends the list.
        const int number = row == 0 ? first : row < first ? row : row + 1;
        if (!Localization::Exists(term("Question", number))) break;
        Questions->SetCount(row + 1);
        const auto labels = Questions->Row(row)->GetAllInChildren<engine::Label>(true);
        labels.at(0)->SetText(Localization::Translate(term("Question", number)));
        labels.at(1)->SetText(Localization::Translate(term("Answer", number)));
    }
}

void Modal_Help::WriteToUsPressed() {
    VGHelpshiftUtils::TellAboutPlayer();
    Globals::SendFeedbackEmail_General("Halcyra");
}
void Modal_Help::OnClosed() {
    VGHelpshiftDelegate::AskForCount();
}

} // namespace game
