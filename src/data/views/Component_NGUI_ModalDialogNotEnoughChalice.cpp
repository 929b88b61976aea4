#include "data/views/Component_NGUI_ModalDialogNotEnoughChalice.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "game/Game.h"
#include "ui/UIUtils.h"

#include <utility>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalDialogNotEnoughChalice)
REGISTER_COMPONENT(Component_NGUI_ModalEarnChalice)

void Component_NGUI_ModalDialogNotEnoughChalice::InitFromDefinition(
    const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    UIUtils::SafeSetSprite(m_drawnCurrencyIcon, Currencies::CurrencyIconPrefabs[CurrencyID::Premium]);
}

void Component_NGUI_ModalDialogNotEnoughChalice::OnEnabled() {
    NGUI_ModalDialog::OnEnabled();
    if (m_costLabel) StartRoutine(UpdateCost());
}

engine::Routine Component_NGUI_ModalDialogNotEnoughChalice::UpdateCost() {
    for (;;) {
        m_costLabel->SetText(std::to_string(Currencies::CostToRefillEnergy()));
        co_await engine::Seconds{1};
    }
}

void Component_NGUI_ModalDialogNotEnoughChalice::OnPlayCampClicked() {
    VGAnalyticsHelper::SendUIEvent("NotEnoughChalice", "Camp");
    Hide();
    Game::Request_LoadHome();
}

void Component_NGUI_ModalDialogNotEnoughChalice::OnRefillChalicesClicked() {
    VGAnalyticsHelper::SendUIEvent("NotEnoughChalice", "Refill");
    Hide();
    if (!Game::CanMakePurchase())
        Currencies::OpenGemShop(); // says that purchases are switched off
    else if (!Currencies::CanAfford(CurrencyID::Premium, Currencies::CostToRefillEnergy()))
        Currencies::ShowNotEnoughPremiumCurrency();
    else
        Currencies::Event_EnergyRefillPurchaseRequested();
}

void Component_NGUI_ModalEarnChalice::BT_Confirm() {
    m_isAccepted = true;
    Hide();
}

// Also with the back key.
void Component_NGUI_ModalEarnChalice::OnClosed() {
    if (std::exchange(m_isAccepted, false))
        Run(m_definition->ConfirmCallback);
    else
        VGAnalyticsHelper::SendRewardedFunnelEvent("chalice", "cancel");
}

} // namespace game
