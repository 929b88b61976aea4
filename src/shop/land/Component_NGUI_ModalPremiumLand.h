#pragma once

#include "engine/ui/widgets/Label.h"
#include "shop/land/PremiumLandPopupDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_NGUI_ModalPremiumLand : public ModalView<PremiumLandPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalPremiumLand, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> HeaderText, BodyText;
    FIELDS(Component_NGUI_ModalPremiumLand, HeaderText, BodyText)

    void BT_Okay() { Hide(); }
    METHODS(Component_NGUI_ModalPremiumLand, BT_Okay)

protected:
    void Fill(const PremiumLandPopupDefinition& definition) override;
};

} // namespace game
