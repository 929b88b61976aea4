/*
 * Adds a settings entry that opens a popup for typing in a code, and passes the code to the CRM
 * service. Each opening allows one attempt: initialising resets the controls, and pressing OK
 * locks them before anything is checked or sent. Bad input, an exception and the service's own
 * answer all end in the same two handlers, which show a status text.
 */
#include "config/crm/Modal_CRMCodeRedeemPopup.h"

#include "config/crm/ICRMService.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "presentation/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

#include <algorithm>
#include <cctype>

namespace game {

REGISTER_COMPONENT(Modal_CRMCodeRedeemPopup)

static const Setting s_redeemCodeSetting(
    {.name = "RedeemCode", .text = "Settings/RedeemCode", .icon = "icon_gift", .order = 20, .pressed = [] {
         PopupManager::Show("ModalCRMCodeRedeemPopupPrefab", PopupAdditionMode::STACK);
     }});

// "AB12CD34" passes, while "AB12-CD3" has the right length but fails on the dash. The letter is
// taken as unsigned char because std::isalnum is undefined for negative values.
static bool LooksLikeACode(const std::string& text) {
    return text.size() == 8 &&
           std::ranges::all_of(text, [](unsigned char letter) { return std::isalnum(letter); });
}

void Modal_CRMCodeRedeemPopup::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (CodeInputField) CodeInputField->SetText("");
    UIUtils::SafeSetActive(StatusLabel, false);
    SetTried(false);
}

// The OK and close buttons are shown in turn, never both. Only InitFromDefinition goes back to the
// untried state.
void Modal_CRMCodeRedeemPopup::SetTried(bool tried) {
    if (CodeInputField) CodeInputField->interactable = !tried;
    UIUtils::SafeSetActive(OKButton, !tried);
    UIUtils::SafeSetActive(CloseButton, tried);
}

void Modal_CRMCodeRedeemPopup::ShowStatus(const char* term) {
    if (!IsAlive()) return; // the answer came after the popup had gone
    UIUtils::SafeSetActive(StatusLabel, true);
    UIUtils::SafeSetText(StatusLabel, Localization::Translate(term));
}
void Modal_CRMCodeRedeemPopup::Succeeded() {
    ShowStatus("Script/SuccessExclamation");
}
void Modal_CRMCodeRedeemPopup::Failed() {
    ShowStatus("Script/Dialog_Purchase_Fail_Title");
}

void Modal_CRMCodeRedeemPopup::OnClick_OKButton() {
    // Comes first so that a second press cannot send the code again while the answer is awaited.
    SetTried(true);
    const std::string code = CodeInputField ? CodeInputField->Text() : "";
    // A popup without an input field gives an empty code and also ends here, without a call to the
    // service.
    if (!LooksLikeACode(code)) return Failed();
    ServiceLocator& services = ServiceLocator::Instance();
    try {
        services.GetService<ICRMService>().RedeemPromoCode(code, {this, &Modal_CRMCodeRedeemPopup::Succeeded},
                                                           {this, &Modal_CRMCodeRedeemPopup::Failed});
    } catch (const std::exception& error) {
        // The details tell a missing service from one that threw. Failed still has to follow, or
        // the player would see no result.
        ErrorReporting::RecordException(
            "CRMCodeRedeemException", error.what(),
            {{"popup_active", engine::ToText(Owner()->IsActiveInScene())},
             {"crm_service_exists", engine::ToText(services.HasService<ICRMService>())}});
        Failed();
    }
}

} // namespace game
