#include "shop/ModalConfirmPurchaseDefinition.h"

namespace game {

ModalConfirmPurchaseDefinition::ModalConfirmPurchaseDefinition(
    const std::string& headerText, const std::string& bodyText, CurrencyID currencyType, int cost,
    bool obscureScreen, bool externalTapClose, const MatchObjectDefinition* focalObject,
    bool showSpinningRaysForFocalObject, Action eventPlayerConfirmed, Action eventCancelled,
    Action eventCantAfford)
    : ModalGeneric1ButtonDefinition("ModalDialogConfirmPurchase"),
      CurrencyType(currencyType),
      Cost(cost),
      CantAffordCallback(std::move(eventCantAfford)) {
    Describe(headerText, bodyText, obscureScreen, externalTapClose, focalObject,
             showSpinningRaysForFocalObject, std::move(eventPlayerConfirmed), std::move(eventCancelled));
}

std::shared_ptr<ModalConfirmPurchaseDefinition>
ModalConfirmPurchaseDefinition::SetCost(int value, CurrencyID currencyType) {
    Cost = value;
    CurrencyType = currencyType;
    return std::static_pointer_cast<ModalConfirmPurchaseDefinition>(shared_from_this());
}

ModalConfirmStarterPackDefinition::ModalConfirmStarterPackDefinition(
    const std::string& headerText, const std::string& bodyText, const std::string& localizedCost,
    bool obscureScreen, bool externalTapClose, const MatchObjectDefinition* focalObject,
    bool showSpinningRays, Action eventConfirmed, Action eventCancelled)
    : ModalGeneric1ButtonDefinition("ModalDialogConfirmStarterPackPurchase"), LocalizedCost(localizedCost) {
    Describe(headerText, bodyText, obscureScreen, externalTapClose, focalObject, showSpinningRays,
             std::move(eventConfirmed), std::move(eventCancelled));
}

std::shared_ptr<ModalConfirmStarterPackDefinition>
ModalConfirmStarterPackDefinition::SetLocalizedCost(std::string value) {
    LocalizedCost = std::move(value);
    return std::static_pointer_cast<ModalConfirmStarterPackDefinition>(shared_from_this());
}

} // namespace game
