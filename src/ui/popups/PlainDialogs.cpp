#include "ui/popups/PlainDialogs.h"

#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "presentation/Localization.h"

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
template class PlainDialog<NGUI_ModalDialog>;
template class PlainDialog<UGUI_ModalDialog>;

void Modal_HypePopup::Show() {
    PlainDialog::Show();
    engine::Preferences::SetInt(k_shownKey, engine::Preferences::GetInt(k_shownKey, 0) + 1);
}

} // namespace game
