#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

struct RedeemedCodeData {
    std::string code, product, appId, platform;
    int amount = 0;

    FIELDS_NAMED(RedeemedCodeData, (code, "value"), (amount, "amount"), (product, "product"),
                 (appId, "appId"), (platform, "platform"))
    bool IsValid() const {
        return !code.empty() && !product.empty() && !appId.empty() && !platform.empty() && amount > 0;
    }
};

// What codes give: money of the game's own, or, for those that correct a mistake, less of it.
namespace CRMRedeemCode {

bool WasRedeemed(const std::string& code);
// Gives it and saves it, once. False for a code that was redeemed, an unknown product, or too little to take.
bool Complete(const RedeemedCodeData& data);

} // namespace CRMRedeemCode
} // namespace game
