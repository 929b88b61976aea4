/*
 * Lets the player open a popup from the settings, type a code and redeem it. The field takes plain
 * letters and digits, and the OK button wakes at the full length. A press locks the input, starts
 * a delayed waiting sign and hands the code to the service; success, failure and an exception all
 * finish in the same method, which shows the result and brings back the close button.
 */
#include "features/crm/Modal_CRMCodeRedeemPopup.h"

#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "features/crm/ICRMService.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalDialogCounter.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

#include <cctype>

namespace game {

REGISTER_COMPONENT(Modal_CRMCodeRedeemPopup)

static const Setting s_redeemCodeSetting(
    {.name = "RedeemCode", .text = "Settings/RedeemCode", .icon = "icon_gift", .order = 20, .pressed = [] {
         PopupManager::Show("ModalCRMCodeRedeemPopupPrefab", PopupAdditionMode::STACK);
     }});

constexpr std::size_t k_codeLength = 8;

static char32_t OnlyLettersAndDigits(const std::string&, int, char32_t typed) {
    // The range is checked first, because isalnum is undefined for values that don't fit an
    // unsigned char. Other characters become 0.
    return typed < 128 && std::isalnum(int(typed)) ? typed : 0;
}

void Modal_CRMCodeRedeemPopup::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    CodeInputField->validator = &OnlyLettersAndDigits;
    CodeInputField->changed += {this, &Modal_CRMCodeRedeemPopup::ShowLength};
    UIUtils::SafeSetActive(CloseButton, false);
    // Sets "0/8" and a disabled OK button before anything is typed.
    ShowLength("");
}

// The one try isn't spent on half a code.
void Modal_CRMCodeRedeemPopup::ShowLength(const std::string& code) {
    // size() counts bytes, which equals characters here because the validator lets through ASCII
    // alone.
    UIUtils::SafeSetText(CountLabel, std::to_string(code.size()) + "/" + std::to_string(k_codeLength));
    UIUtils::SafeSetInteractable(OKButton, code.size() == k_codeLength);
}

engine::Routine Modal_CRMCodeRedeemPopup::ShowWaiting() {
    co_await engine::RealSeconds{0.3f}; // most answers come sooner
    // An answer within the delay has already cleared the flag, so the waiting sign can't cover the
    // result.
    if (!m_isAsking) co_return;
    UIUtils::SafeSetActive(CodeInputField, false);
    Status->ShowWaiting();
}

void Modal_CRMCodeRedeemPopup::End(const char* icon, const char* term) {
    m_isAsking = false;
    if (!IsAlive()) return; // the answer came after the popup had gone
    UIUtils::SafeSetActive(CodeInputField, false);
    UIUtils::SafeSetActive(OKButton, false);
    UIUtils::SafeSetActive(CloseButton, true);
    Status->Show(icon, Localization::Translate(term));
}
void Modal_CRMCodeRedeemPopup::Succeeded() {
    End("icon_check", "Script/SuccessExclamation");
}
void Modal_CRMCodeRedeemPopup::Failed() {
    End("icon_cross", "Script/Dialog_Purchase_Fail_Title");
}

void Modal_CRMCodeRedeemPopup::OnClick_OKButton() {
    // Set before the routine and the request start, so that even an immediate answer finds it set
    // and can clear it.
    m_isAsking = true;
    CodeInputField->interactable = false;
    UIUtils::SafeSetInteractable(OKButton, false);
    StartRoutine(ShowWaiting());
    const std::string code = CodeInputField->Text();
    ServiceLocator& services = ServiceLocator::Instance();
    try {
        services.GetService<ICRMService>().RedeemPromoCode(code, {this, &Modal_CRMCodeRedeemPopup::Succeeded},
                                                           {this, &Modal_CRMCodeRedeemPopup::Failed});
    } catch (const std::exception& error) {
        ErrorReporting::RecordException(
            "CRMCodeRedeemException", error.what(),
            {{"redeemed_code", code},
             {"popup_active", engine::ToText(Owner()->IsActiveInScene())},
             {"crm_service_exists", engine::ToText(services.HasService<ICRMService>())}});
        // Without this the popup would stay locked, with its close button hidden.
        Failed();
    }
}

} // namespace game
