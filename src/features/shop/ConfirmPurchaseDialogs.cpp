#include "features/shop/ConfirmPurchaseDialogs.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/StateSwitch.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_NGUI_ModalConfirmPurchase)
REGISTER_COMPONENT(Component_UGUI_ModalConfirmPurchase)
REGISTER_COMPONENT(Component_NGUI_ModalConfirmStarterPackPurchase)

static void ReportMissingCallback(const ModalDialogDefinition& definition) {
    if (!definition.ConfirmCallback)
        GuiManager::ErrorMessage(
            "A purchase confirmation callback must be passed in to the Purchase Confirmation Modal "
            "dialog. Currently, null is being passed.");
}

bool CanPay(const ModalConfirmPurchaseDefinition& definition) {
    return Currencies::CanAfford(definition.CurrencyType, definition.Cost);
}

void ConfirmPurchase(const ModalConfirmPurchaseDefinition& definition) {
    if (CanPay(definition)) {
        Run(definition.ConfirmCallback);
        return;
    }
    if (definition.CurrencyType == CurrencyID::Premium) Currencies::ShowNotEnoughPremiumCurrency();
    Run(definition.CantAffordCallback);
}

template <class Toolkit>
void ConfirmPurchaseDialog<Toolkit>::Fill(const ModalConfirmPurchaseDefinition& definition) {
    Base::Fill(definition);
    m_confirmed = false;
    m_guard.Begin();
    UIUtils::SafeSetText(CostText, Localization::Number(definition.Cost));
    UIUtils::SafeSetState(CostCurrencySwitch, EnumName(definition.CurrencyType));
    const MatchObjectDefinition* bought = definition.FocalObjectDefinition;
    const bool tellsOdds = bought && !bought->HasCategory(CategoryID::HideLootInfoButtonInBuyConf);
    if (LootInfoButton) LootInfoButton->Explain(tellsOdds ? LootInfo::Of(*bought) : LootInfo());
}
template class ConfirmPurchaseDialog<NGUI_ModalDialog>;
template class ConfirmPurchaseDialog<UGUI_ModalDialog>;

// Gems can be bought on the way; other currencies can't.
void Component_NGUI_ModalConfirmPurchase::Fill(const ModalConfirmPurchaseDefinition& definition) {
    ConfirmPurchaseDialog::Fill(definition);
    UIUtils::SafeSetInteractable(ConfirmButton,
                                 definition.CurrencyType == CurrencyID::Premium || CanPay(definition));
    ReportMissingCallback(definition);
}

Component_UGUI_ModalConfirmPurchase::ModalDefinition::ModalDefinition(
    const std::string& headerText, const std::string& bodyText, CurrencyID currency, int cost,
    bool obscureScreen, bool closeOnOutsideTap, const MatchObjectDefinition* focalObject, bool showRays,
    Action confirmed, Action cancelled, Action cannotAfford)
    : ModalConfirmPurchaseDefinition(headerText, bodyText, currency, cost, obscureScreen, closeOnOutsideTap,
                                     focalObject, showRays, std::move(confirmed), std::move(cancelled),
                                     std::move(cannotAfford)) {
    PrefabName = "ModalDialogConfirmPurchase_UGUI";
}

void Component_NGUI_ModalConfirmStarterPackPurchase::Fill(
    const ModalConfirmStarterPackDefinition& definition) {
    Base::Fill(definition);
    UIUtils::SafeSetText(CostText, definition.LocalizedCost);
    ReportMissingCallback(definition);
}

void Component_NGUI_ModalConfirmStarterPackPurchase::BT_ConfirmButtonPressed() {
    Run(std::exchange(m_definition->ConfirmCallback, nullptr));
    Hide();
}

} // namespace game
