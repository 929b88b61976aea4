#pragma once

#include "analytics/EconomyTypes.h"
#include "data/CurrencyID.h"

#include <cstdint>
#include <string>

namespace game {

class MatchObjectDefinition;

// What a currency event is about: an object's kind, or a name where there is none.
struct EconomyItem {
    const MatchObjectDefinition* definition = nullptr;
    std::int64_t itemIID = -1;
    std::string objectName, objectFID;
};

namespace VGAnalyticsHelper {

void SendEconEarnEvent(CurrencyID currency, EnumEconEarnType type, const std::string& levelId,
                       const EconomyItem& item, int amount);
void SendEconSpendEvent(CurrencyID currency, EnumEconSpendType type, const std::string& levelId,
                        const EconomyItem& item, int amount, const std::string& location = {});
// What happened to a duplicate in a glass case; the amount is its price when it was bought, else -1.
void SendProgressionDupeEvent(const std::string& step, const MatchObjectDefinition* item,
                              double cooldownSeconds, const std::string& levelId, int amount);

} // namespace VGAnalyticsHelper
} // namespace game
