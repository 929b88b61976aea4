/*
 * Puts translated texts into plain popups, and reports and counts the showings of the hype popup.
 */
#include "ui/popups/PlainDialogs.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "texts/Localization.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalPlain)
REGISTER_COMPONENT(Component_UGUI_ModalPlain)
REGISTER_COMPONENT(Modal_HypePopup)

template <class Toolkit>
void PlainDialog<Toolkit>::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    Toolkit::InitFromDefinition(definition);
    UIUtils::SafeSetText(Header, Localization::Translate(HeaderTerm));
    UIUtils::SafeSetText(Body, Localization::Translate(BodyTerm));
}
// The member template is defined in this source file, so each toolkit in use has to be
// instantiated here for other files to link.
template class PlainDialog<NGUI_ModalDialog>;
template class PlainDialog<UGUI_ModalDialog>;

static void TellOfHype(const char* step) {
    VGAnalyticsHelper::SendEvent("ruruv_hype", {{"type", "hype"}, {"step", step}});
}
void Modal_HypePopup::Show() {
    PlainDialog::Show();
    TellOfHype("visible");
    // Each call counts, so a popup that was set aside and then shown again adds two.
    engine::Preferences::SetInt(k_shownKey, engine::Preferences::GetInt(k_shownKey, 0) + 1);
}
void Modal_HypePopup::OnClosed() {
    TellOfHype("close");
}

} // namespace game
