#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class BoughtGemsPopupDefinition : public ModalDialogDefinition {
public:
    explicit BoughtGemsPopupDefinition(PremiumCurrencyPackDefinition pack)
        : ModalDialogDefinition("ModalDialogBoughtGems"), Pack(std::move(pack)) {}

    PremiumCurrencyPackDefinition Pack;
};

// Thanks for gems that were bought.
class Component_NGUI_ModalBoughtGems : public ModalView<BoughtGemsPopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Component_NGUI_ModalBoughtGems, NGUI_ModalDialog)
public:
    engine::Ref<engine::Label> Header, BodyText;
    engine::Ref<engine::Picture> IconContainer;
    FIELDS(Component_NGUI_ModalBoughtGems, Header, BodyText, IconContainer)

    void Event_Hide();
    METHODS(Component_NGUI_ModalBoughtGems, Event_Hide)

protected:
    void Fill(const BoughtGemsPopupDefinition& definition) override;
};

} // namespace game
