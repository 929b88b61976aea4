#pragma once

#include "engine/base/Event.h"

#include <string>

namespace platform {
class Store;
}

namespace game {

enum class PopupAdditionMode : int;
struct PremiumCurrencyPackDefinition;

// Sells for real money. What a pack gives stands in its PackKind.
class Billing {
public:
    static void Initialize(); // connects to the store; what was paid for but not given yet comes soon
    static bool Ready();      // the store has answered
    static inline engine::Event<> OnReady;
    static platform::Store& Store();

    // The player gets what the pack holds, or reads why not. One purchase runs at a time; another one
    // meanwhile is ignored. Where a pack is sold for several things, the purpose tells which.
    static void TryMakePurchase(const PremiumCurrencyPackDefinition& pack, const std::string& purpose = "");
    static bool TransactionInProgress();
    static bool HasVerificationFailed();                           // of any purchase, ever
    static void HandleFailBillingNotReady(PopupAdditionMode mode); // says that nothing can be bought now
};

} // namespace game
