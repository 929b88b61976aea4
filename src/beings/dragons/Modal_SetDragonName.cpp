/*
 * Runs the dialog in which the player names a dragon. Fill sets it up from a definition, which
 * also keeps the typed text for when the dialog is filled again. The okay button checks the
 * characters, adds quotation marks and asks the registered function whether it refuses the name.
 * An accepted name waits until OnClosed, which writes it to the dragon and tells the callback.
 */
#include "beings/dragons/Modal_SetDragonName.h"

#include "beings/dragons/Monster.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/base/Text.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "platform/words/PlayerNames.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/GenericDialogs.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Modal_SetDragonName)

SetDragonNamePopupDefinition::SetDragonNamePopupDefinition(bool isFirstDragon, Monster& dragon,
                                                           Named callback)
    : ModalDialogDefinition("ModalSetDragonName"),
      IsFirstDragon(isFirstDragon),
      Dragon(&dragon),
      Callback(std::move(callback)) {}

std::string Modal_SetDragonName::k_NO_NAME_FLAG() {
    return Localization::Translate("Script/TapToSetName");
}
bool Modal_SetDragonName::RefuseNames(bool (*refuses)(const std::string& name)) {
    // There is room for one function: a second registration replaces the first.
    s_refuses = refuses;
    return true;
}

void Modal_SetDragonName::Fill(const SetDragonNamePopupDefinition& definition) {
    if (!definition.Dragon) {
        GuiManager::ErrorMessage("Trying to rename a dragon, but the dragon is either null or destroyed.");
        return Refuse();
    }
    // Shared ownership keeps the definition alive for OnClosed.
    m_asked = std::static_pointer_cast<const SetDragonNamePopupDefinition>(definition.shared_from_this());
    m_chosen.reset();
    m_wasRefused = false;
    UIUtils::SafeSetText(Header, Localization::Translate(definition.IsFirstDragon
                                                             ? "Script/FirstDragon_Header"
                                                             : "Dialogs/Modal_RenameDragon_Header"));
    UIUtils::SafeSetActive(FirstDragonLabel, definition.IsFirstDragon);
    ShowFocalObject(DragonIconObj, definition.Dragon->Definition);
    // Text typed earlier goes before the dragon's present name.
    Input->SetText(definition.Typed.value_or(definition.Dragon->FirstName));
    Input->ended += {this, &Modal_SetDragonName::OnNameTyped};
    Input->Focus();
}

// --- What a name may be ---

static std::string InQuotationMarks(std::string name) {
    const auto beginsWith = [&](const char* mark) { return name.starts_with(mark); };
    const auto endsWith = [&](const char* mark) { return name.ends_with(mark); };
    static constexpr const char* k_marks[] = {"\"", "\u201C", "\u201D"};
    if (name.empty()) return name;
    if (!beginsWith("\u201E") && std::ranges::none_of(k_marks, beginsWith)) name.insert(0, "\"");
    if (std::ranges::none_of(k_marks, endsWith)) name += '"';
    return name;
}

// --- Buttons ---

void Modal_SetDragonName::OnNameTyped(const std::string&) {
    if (Input->EndedByReturn()) Event_OkayPressed();
}

void Modal_SetDragonName::Event_OkayPressed() {
    if (!m_asked || !m_asked->Dragon) return;
    const std::string typed = Input->Text();
    // Stored before the check, because the message below is another popup that may cover this one.
    m_asked->Typed = typed;
    if (!std::ranges::all_of(engine::ToCodePoints(typed), platform::PlayerNames::MayHold)) {
        PopupManager::Show(
            ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                "Dialogs/Modal_RenameDragon_Header", "Script/String_Not_Valid", "Script/Button_Okay"),
            PopupAdditionMode::STACK);
        return;
    }
    const std::string name = InQuotationMarks(typed);
    // The function sees the name with its marks, just as it would be stored.
    m_wasRefused = s_refuses && s_refuses(name);
    if (!m_wasRefused) m_chosen = name;
    Hide();
}

void Modal_SetDragonName::OnClosed() {
    // After a refusal the callback isn't called at all, whereas a dialog closed without a choice
    // calls it with none.
    if (!m_asked || m_wasRefused) return;
    if (Monster* dragon = m_asked->Dragon; dragon && m_chosen) {
        dragon->FirstName = *m_chosen;
        // A selected dragon shows its label now, so that has to change along with the name.
        if (dragon->Selected()) dragon->SetLabel(*m_chosen);
    }
    if (m_asked->Callback) m_asked->Callback(m_chosen);
}

} // namespace game
