#include "data/views/Component_UGUI_ModalEnergyInfo.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/Boosts.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalEnergyInfo)

void Component_UGUI_ModalEnergyInfo::BeginOnFirstFrame() {
    constexpr auto boost = SeasonQuestRewardType::EnergyBoost;
    UIUtils::SafeSetActive(GoldPassObjects, Boosts::AreShown() && Boosts::Of(boost) > 1);
    UIUtils::SafeSetText(GoldenPassBuffPercentage, Boosts::Text(boost));
}

void Component_UGUI_ModalEnergyInfo::Tick() {
    const bool isFull = Currencies::IsFull(CurrencyID::Energy);
    UIUtils::SafeSetText(EnergyCount,
                         fmt::format("{} / {}", Currencies::GetCurrencyAmount(CurrencyID::Energy),
                                     Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy)));
    UIUtils::SafeSetInteractable(ButtonRefill, !isFull);
    UIUtils::SafeSetActive(CountdownWords, !isFull);
    UIUtils::SafeSetText(EnergyCountdown,
                         isFull || !Currencies::s_nextEnergyTime
                             ? Localization::Translate("Script/Dialog_Energy_Full")
                             : Currencies::s_nextEnergyTime->GetDisplayStringOfCountdown(false, 2));
}

void Component_UGUI_ModalEnergyInfo::Event_OkayClicked() {
    VGAnalyticsHelper::SendUIEvent("EnergyInfo", "Okay");
    Hide();
}

void Component_UGUI_ModalEnergyInfo::Event_RefillClicked() {
    VGAnalyticsHelper::SendUIEvent("EnergyInfo", "Refill");
    Hide();
    Currencies::ShowRefillEnergyDialog();
}

} // namespace game
