#pragma once

#include "platform/store/StoreProduct.h"

#include <functional>
#include <string>
#include <vector>

namespace platform {

// Where players pay with real money. Answers come on later frames.
class Store {
public:
    // The numbers are written into reports.
    ENUM_IN_CLASS(ConnectFailure, int, PurchasingUnavailable = 0, NoProductsAvailable, AppNotKnown)
    ENUM_IN_CLASS(PurchaseFailure, int, PurchasingUnavailable = 0, ExistingPurchasePending,
                  ProductUnavailable, SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction,
                  Unknown)

    // Proves a purchase.
    struct Receipt {
        std::string productId, transactionId;
        std::string purpose = {}; // as the game gave it
        std::string signature = {};
    };

    struct Answers {
        std::function<void()> connected;
        std::function<void(ConnectFailure)> notConnected;
        // The same purchase comes again, also after a restart, until it is confirmed.
        std::function<void(const Receipt&)> bought;
        std::function<void(const std::string& productId, PurchaseFailure)> notBought;
    };

    virtual ~Store() = default;
    virtual bool IsReachable() const = 0; // now; most need a network
    virtual bool IsAsking() const = 0;    // a window of its own is open, and the player takes his time
    virtual std::string Note() const { return {}; } // what players should know of its prices; a term
    virtual void Connect(std::vector<StoreProductDefinition> wanted, Answers answers) = 0;
    virtual std::vector<StoreProduct> Products() const = 0; // that it sells, as the player reads them now
    // One product may be sold for several things: the purpose tells which.
    virtual void Purchase(const std::string& productId, const std::string& purpose = "") = 0;
    virtual void Confirm(const std::string& transactionId) = 0; // the player has what was paid for
    virtual bool IsGenuine(const Receipt& receipt) const = 0;
};

} // namespace platform
