#pragma once

#include "board/objects/kinds/ItemFields.h"
#include "data/currencies/CurrencyID.h"
#include "data/currencies/EconomyTypes.h"

#include <string>

namespace game::VGAnalyticsHelper {

std::string NameOf(CurrencyID currency); // "" for those that have none
void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string& levelId,
                       const EventItem& item, int amount);
void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string& levelId,
                        const EventItem& item, int amount, const std::string& location = {});
// What happened to a duplicate in a glass case; the amount is its price when it was bought, else -1.
void SendProgressionDupeEvent(const std::string& step, const MatchObjectDefinition* item,
                              double cooldownSeconds, const std::string& levelId, int amount);

} // namespace game::VGAnalyticsHelper
