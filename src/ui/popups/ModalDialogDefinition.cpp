#include "ui/popups/ModalDialogDefinition.h"

#include "game/Game.h"
#include "shop/ModalConfirmPurchaseDefinition.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {

ModalDialogDefinitionPtr ModalDialogDefinition::Create(std::string prefabName) {
    return std::make_shared<ModalDialogDefinition>(std::move(prefabName));
}

ModalDialogDefinitionPtr ModalDialogDefinition::SetCallbacks(Action confirm, Action close) {
    ConfirmCallback = std::move(confirm);
    CloseCallback = std::move(close);
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetExternalTapClose(bool on) {
    CloseWithExternalTap = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetObscureScreen(bool on) {
    ObscureScreen = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetIsFullScreen(bool on) {
    IsFullScreen = on;
    return shared_from_this();
}
ModalDialogDefinitionPtr ModalDialogDefinition::SetPersist(bool on) {
    Persist = on;
    return shared_from_this();
}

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
