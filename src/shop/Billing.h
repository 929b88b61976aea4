#pragma once

namespace game {

enum class PopupAdditionMode : int;
struct PremiumCurrencyPackDefinition;

// Sells for real money.
class Billing {
public:
    static void Initialize(); // asks the store for its prices
    static bool Ready();      // the store has answered

    // The player gets what the pack holds, or reads that it couldn't be bought. One purchase runs at a time;
    // another one meanwhile is ignored.
    static void TryMakePurchase(const PremiumCurrencyPackDefinition& pack);
    static void HandleFailBillingNotReady(PopupAdditionMode mode); // says that nothing can be bought now
};

} // namespace game
