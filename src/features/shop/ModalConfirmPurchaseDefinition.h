#pragma once

#include "ui/popups/ModalGeneric1ButtonDefinition.h"

namespace game {

// Asks before an in-game currency is spent. The confirm callback runs when the player confirms and can pay,
// the close callback when the player cancels.
class ModalConfirmPurchaseDefinition : public ModalGeneric1ButtonDefinition {
public:
    ModalConfirmPurchaseDefinition(const std::string& headerText, const std::string& bodyText,
                                   CurrencyID currencyType, int cost, bool obscureScreen,
                                   bool externalTapClose, const MatchObjectDefinition* focalObject,
                                   bool showSpinningRaysForFocalObject, Action eventPlayerConfirmed,
                                   Action eventCancelled, Action eventCantAfford);

    CurrencyID CurrencyType;
    int Cost;
    Action CantAffordCallback;

    std::shared_ptr<ModalConfirmPurchaseDefinition> SetCost(int value, CurrencyID currencyType);
};

// Asks before real money is spent on a pack.
class ModalConfirmStarterPackDefinition : public ModalGeneric1ButtonDefinition {
public:
    ModalConfirmStarterPackDefinition(const std::string& headerText, const std::string& bodyText,
                                      const std::string& localizedCost, bool obscureScreen,
                                      bool externalTapClose, const MatchObjectDefinition* focalObject,
                                      bool showSpinningRays, Action eventConfirmed, Action eventCancelled);

    std::string LocalizedCost;
    std::shared_ptr<ModalConfirmStarterPackDefinition> SetLocalizedCost(std::string value);
};

} // namespace game
