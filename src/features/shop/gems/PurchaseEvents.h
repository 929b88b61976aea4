#pragma once

#include "platform/store/Store.h"

#include <optional>
#include <string>

namespace game {

struct PremiumCurrencyPackDefinition;

// What the statistics hear of packs that are sold for money.
namespace PurchaseEvents {

// To the maker, once the player has it.
void SendRevenueEvent(const PremiumCurrencyPackDefinition& pack, const platform::StoreProduct& product,
                      const platform::Store::Receipt& receipt);

// Steps are "success", "fail", "pending" and "restore"; the details say why it failed, the location is a
// place on a shelf. Without a screen it is the one that usually belongs to them.
void SendStoreFunnelIAPEvent(const std::string& storeType, const std::string& step,
                             const PremiumCurrencyPackDefinition* pack,
                             const std::optional<std::string>& transactionId = {},
                             const std::string& details = {}, const std::string& location = {},
                             const std::string& screen = {});

// Of what stands in the camp already, and is the player's now: golden lands and bundles.
void SendClaimIAPEvent(const PremiumCurrencyPackDefinition& pack, const std::string& transactionId);

} // namespace PurchaseEvents
} // namespace game
