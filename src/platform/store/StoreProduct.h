#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace platform {

ENUM(StoreProductType, int, Consumable = 0, NonConsumable,
     Subscription) // the numbers are written into reports

struct StoreProductDefinition {
    std::string ProductId; // the game's own
    StoreProductType Type = StoreProductType::Consumable;
    std::string AppleProductId = ProductId, GoogleProductId = ProductId;

    const std::string& CurrentStoreProductId() const { return GoogleProductId; } // in the store of this build
};

// Something that a store sells, and its last purchase.
struct StoreProduct {
    StoreProductDefinition Definition;
    bool Enabled = false, AvailableToPurchase = false;
    // As players read them.
    std::string LocalizedPriceString = {}, LocalizedTitle = {}, LocalizedDescription = {};
    std::string IsoCurrencyCode = {};
    std::int64_t PriceInMillionths = 0;           // of that currency; exact
    std::string TransactionId = {}, Receipt = {}; // "" until it is bought

    bool HasReceipt() const { return !Receipt.empty(); }
};

ENUM(SubscriptionInfoState, int, True = 0, False, Unsupported)

// How a subscription stands.
struct StoreSubscriptionInfo {
    std::string ProductId;
    SubscriptionInfoState IsSubscribed = SubscriptionInfoState::Unsupported, IsExpired = IsSubscribed,
                          IsCancelled = IsSubscribed, IsFreeTrial = IsSubscribed,
                          IsAutoRenewing = IsSubscribed, IsIntroductoryPricePeriod = IsSubscribed;
    engine::DateTime PurchaseDate = {}, SubscriptionExpireDate = {}, SubscriptionCancelDate = {};
    engine::TimeSpan RemainedTime = {}, IntroductoryPricePeriod = {}, FreeTrialPeriod = {},
                     SubscriptionPeriod = {};
    std::string IntroductoryPrice = {}, FreeTrialPeriodString = {}, SkuDetails = {};
    std::int64_t IntroductoryPriceCycles = 0;
};

} // namespace platform
