#include "game/FatalFailurePopup.h"

#include "engine/app/App.h"
#include "engine/base/Text.h"
#include "save/engine/SavesCopy.h"
#include "texts/Localization.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"

namespace game {

static ModalDialogDefinitionPtr CopyOffer(const engine::DateTime& date) {
    const std::string text = engine::ReplaceAll(Localization::Translate("Dialogs/SavesCopy_Body"), "{DATE}",
                                                Localization::Date(date));
    const auto goOn = [] {
        SavesCopy::TakeBack();
        engine::App::StartAgain();
    };
    return ModalGeneric2ButtonDefinition::Presets::Simple2Button(
        "Dialogs/SavesCopy_Title", engine::ReplaceAll(text, "{TIME}", date.Format("H:mm")),
        "Script/Button_Continue", "Script/Button_Exit", goOn, engine::App::Quit, engine::App::Quit, false,
        true);
}

static ModalDialogDefinitionPtr PopupWithExit(const std::string& title, const std::string& body) {
    return ModalGeneric1ButtonDefinition::Presets::Simple1Button(title, body, "Script/Button_Exit", true,
                                                                 engine::App::Quit);
}

ModalDialogDefinitionPtr FatalFailurePopup(const std::string& title, const std::string& body) {
    const bool isUnreadable = title == "Dialogs/SavesUnreadable_Title";
    if ((isUnreadable || title == "Dialogs/SaveFailed_Title") && SavesCopy::AreSomebodyElses())
        return PopupWithExit(title, "Dialogs/SavesForeign_Body");
    if (!isUnreadable) return PopupWithExit(title, body);
    if (SavesCopy::IsDiskFull()) return PopupWithExit("Dialogs/DiskFull_Title", "Dialogs/DiskFull_Body");
    const auto copy = SavesCopy::Date();
    return copy ? CopyOffer(*copy) : PopupWithExit(title, body);
}

} // namespace game
