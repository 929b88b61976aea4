/*
 * Checks names against the platform's blocked words and tells the player when one is refused. The
 * dragon name dialog is handed a function that does both.
 */
#include "features/social/moderation/ProfanityCheck.h"

#include "beings/dragons/Modal_SetDragonName.h"
#include "engine/draw/text/RichText.h"
#include "platform/words/BlockedWords.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

bool ProfanityCheck::IsProfane(const std::string& name) {
    return platform::BlockedWords::AreIn(name);
}

void ProfanityCheck::ShowNameNotAllowedModal(const std::string& name, Action closed) {
    const std::string why = Localization::Translate("Script/Dialog_ProfaneName_Body");
    // The name is escaped because a player typed it: markup in it would otherwise shape the
    // dialog's text.
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Dialog_ProfaneName_Header", engine::RichText::Escape(name) + "\n\n" + why,
                           "Script/Button_Okay", true, std::move(closed)),
                       PopupAdditionMode::STACK);
}

// True means refused, and by then the notice is already up.
static bool RefuseDragonName(const std::string& name) {
    if (!ProfanityCheck::IsProfane(name)) return false;
    ProfanityCheck::ShowNameNotAllowedModal(name);
    return true;
}
// The variable exists so that its initialization makes the call.
static const bool s_watchesDragonNames = Modal_SetDragonName::RefuseNames(RefuseDragonName);

} // namespace game
