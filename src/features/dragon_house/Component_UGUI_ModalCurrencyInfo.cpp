#include "features/dragon_house/Component_UGUI_ModalCurrencyInfo.h"

#include "data/Boosts.h"
#include "data/currencies/Currencies.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/object/Register.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalCurrencyInfo)

void Component_UGUI_ModalCurrencyInfo::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const int amount = Currencies::GetCurrencyAmount(_currencyType);
    const int cap = Currencies::GetCurrencyCapWithBoost(_currencyType);
    UIUtils::SafeSetActive(_goldPassObjects, Boosts::AreShown());
    UIUtils::SafeSetText(_labelCurrentAmount,
                         Localization::Number(amount) + " / " + Localization::Number(cap));
    UIUtils::SafeSetSlider(_sliderCurrencyBar, cap > 0 ? float(amount) / float(cap) : 0);
}

void Component_UGUI_ModalCurrencyInfo::OnEnabled() {
    UGUI_UpgradedModalDialog::OnEnabled();
    if (_labelHowTo) StartRoutine(RefreshHowTo());
}

engine::Routine Component_UGUI_ModalCurrencyInfo::RefreshHowTo() {
    for (;;) {
        const int seconds = DustBunnySpawnHandler::GetSecondsUntilNextSpawn();
        const bool areHere = DustBunnySpawnHandler::GetVisibleBunniesCount() > 0 || seconds == 0;
        _labelHowTo->SetText(
            areHere ? Localization::Translate("Dialogs/DragonDust_HowToGet_Bunny")
                    : Localization::Translate("Dialogs/DragonDust_HowToGet",
                                              TimeFormatUtils::Get2DigitsTimeFromSeconds(float(seconds))));
        co_await engine::Seconds{1};
    }
}

} // namespace game
