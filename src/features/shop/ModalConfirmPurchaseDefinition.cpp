#include "features/shop/ModalConfirmPurchaseDefinition.h"

#include "game/Game.h"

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

// --- For those who ask without knowing the shop ---

static ModalDialogDefinitionPtr PurchasesAreOff() {
    return ModalGeneric1ButtonDefinition::Presets::Simple1Button(
        "Script/Dialog_PurchaseFail_NoPurchaseMode_Title", "Script/Dialog_PurchaseFail_NoPurchaseMode_Body");
}

ModalDialogDefinitionPtr ModalDialogDefinition::Presets::PurchaseConfirmation(
    const std::string& header, const std::string& body, CurrencyID currency, int cost, bool obscureScreen,
    const MatchObjectDefinition* focalObject, bool spinningRays, Action confirmed, Action cancelled,
    Action cannotAfford) {
    if (currency == CurrencyID::Premium && !Game::CanMakePurchase()) return PurchasesAreOff();
    return std::make_shared<ModalConfirmPurchaseDefinition>(header, body, currency, cost, obscureScreen, true,
                                                            focalObject, spinningRays, std::move(confirmed),
                                                            std::move(cancelled), std::move(cannotAfford));
}

ModalDialogDefinitionPtr ModalDialogDefinition::Presets::StarterPackPurchaseConfirmation(
    const std::string& header, const std::string& body, const std::string& localizedCost, bool obscureScreen,
    const MatchObjectDefinition* focalObject, bool spinningRays, Action confirmed, Action cancelled) {
    if (!Game::CanMakePurchase()) return PurchasesAreOff();
    return std::make_shared<ModalConfirmStarterPackDefinition>(header, body, localizedCost, obscureScreen,
                                                               true, focalObject, spinningRays,
                                                               std::move(confirmed), std::move(cancelled));
}

} // namespace game
