#include "shop/land/Component_NGUI_ModalPremiumLand.h"

#include "engine/base/Pending.h"
#include "engine/object/Register.h"
#include "presentation/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalPremiumLand)

void Component_NGUI_ModalPremiumLand::Fill(const PremiumLandPopupDefinition&) {
    PENDING("land can't be bought");
    UIUtils::SafeSetText(HeaderText, Localization::Translate("Dialogs/StillBeingBuilt_Title"));
    UIUtils::SafeSetText(BodyText, Localization::Translate("Dialogs/StillBeingBuilt_Body"));
}

} // namespace game
