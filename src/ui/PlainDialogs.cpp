/*
 * Fills simple dialogs with a translated header and body and answers their buttons. The plain
 * dialogs share one template over two toolkits and take their terms from members, while the rating
 * dialog uses fixed terms and reports each answer before it hides.
 */
#include "ui/PlainDialogs.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "game/HCConsts.h"
#include "platform/device/Network.h"
#include "presentation/Localization.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalPlain)
REGISTER_COMPONENT(Component_UGUI_ModalPlain)
REGISTER_COMPONENT(Modal_HypePopup)
REGISTER_COMPONENT(Modal_RateApp)

template <class Toolkit>
void PlainDialog<Toolkit>::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    Toolkit::InitFromDefinition(definition);
    UIUtils::SafeSetText(Header, Localization::Translate(HeaderTerm));
    UIUtils::SafeSetText(Body, Localization::Translate(BodyTerm));
}
// The template's body stands in this file, so each toolkit in use needs its instantiation here, or
// other files fail to link.
template class PlainDialog<NGUI_ModalDialog>;
template class PlainDialog<UGUI_ModalDialog>;

void Modal_HypePopup::Show() {
    PlainDialog::Show();
    // A missing key reads as 0, so the first showing stores 1 and the next 2.
    engine::Preferences::SetInt(k_shownKey, engine::Preferences::GetInt(k_shownKey, 0) + 1);
}

void Modal_RateApp::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    PENDING("answers to the rating question reach neither the statistics nor the world map's button");
    UIUtils::SafeSetText(Header, Localization::Translate("Dialogs/RateApp_Title"));
    UIUtils::SafeSetText(Body, Localization::Translate("Dialogs/RateApp_Body"));
}

void Modal_RateApp::BT_Yes() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "Yes");
    platform::Network::OpenLink(HCConsts::GOOGLE_PLAY_LINK());
    Hide();
}
void Modal_RateApp::BT_Later() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "RemindMe");
    Hide();
}
void Modal_RateApp::BT_No() {
    VGAnalyticsHelper::SendUIEvent("RateApp", "No");
    Hide();
}

} // namespace game
