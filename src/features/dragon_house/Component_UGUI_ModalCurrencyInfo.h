#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// How much of a currency there is, and how to get more.
class Component_UGUI_ModalCurrencyInfo : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalCurrencyInfo, UGUI_UpgradedModalDialog)
public:
    CurrencyID _currencyType = CurrencyID::Dust;
    engine::Ref<engine::Label> _labelCurrentAmount, _labelHowTo;
    engine::Ref<engine::Slider> _sliderCurrencyBar;
    std::vector<engine::Ref<engine::Object>> _goldPassObjects;
    FIELDS(Component_UGUI_ModalCurrencyInfo, _currencyType, _labelCurrentAmount, _sliderCurrencyBar,
           _labelHowTo, _goldPassObjects)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void OnEnabled() override;

private:
    engine::Routine RefreshHowTo();
};

} // namespace game
