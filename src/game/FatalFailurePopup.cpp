/*
 * Chooses the popup for a failure that stops the game, going by the title. Saves that belong to
 * somebody else come first, then failures other than unreadable saves, then a full disk, and only
 * then the offer to go on from a copy.
 */
#include "game/FatalFailurePopup.h"

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"
#include "save/engine/SavesCopy.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static ModalDialogDefinitionPtr PopupWithExit(const std::string& title, const std::string& body) {
    return ModalGeneric1ButtonDefinition::Presets::Simple1Button(title, body, "Script/Button_Exit", true,
                                                                 engine::App::Quit);
}

static ModalDialogDefinitionPtr DiskFullPopup() {
    return PopupWithExit("Dialogs/DiskFull_Title", "Dialogs/DiskFull_Body");
}

// The damaged saves are kept beside the copy, for which there may be no room.
static void GoOnFromCopy() {
    // The restart below is reached only when the copy has been taken back; a file error leads to
    // the popup about the full disk instead.
    try {
        SavesCopy::TakeBack();
    } catch (const engine::FileError& error) {
        engine::Log::Error(error.what());
        return PopupManager::Show(DiskFullPopup());
    }
    engine::App::StartAgain();
}

static ModalDialogDefinitionPtr CopyOffer(const engine::DateTime& date) {
    // The text is translated first, since the placeholders for date and time are in the
    // translation and not in its key.
    const std::string text = engine::ReplaceAll(Localization::Translate("Dialogs/SavesCopy_Body"), "{DATE}",
                                                Localization::Date(date));
    return ModalGeneric2ButtonDefinition::Presets::Simple2Button(
        "Dialogs/SavesCopy_Title", engine::ReplaceAll(text, "{TIME}", date.Format("H:mm")),
        "Script/Button_Continue", "Script/Button_Exit", GoOnFromCopy, engine::App::Quit, engine::App::Quit,
        false, true);
}

ModalDialogDefinitionPtr FatalFailurePopup(const std::string& title, const std::string& body) {
    // The title's key doubles as the kind of failure, so a caller that passes another key for
    // unreadable saves loses the offer of the copy.
    const bool isUnreadable = title == "Dialogs/SavesUnreadable_Title";
    if ((isUnreadable || title == "Dialogs/SaveFailed_Title") && SavesCopy::AreSomebodyElses())
        return PopupWithExit(title, "Dialogs/SavesForeign_Body");
    if (!isUnreadable) return PopupWithExit(title, body);
    if (SavesCopy::IsDiskFull()) return DiskFullPopup();
    const auto copy = SavesCopy::Date();
    // Without a copy there is nothing to go back to, and the plain popup with the exit remains.
    return copy ? CopyOffer(*copy) : PopupWithExit(title, body);
}

} // namespace game
