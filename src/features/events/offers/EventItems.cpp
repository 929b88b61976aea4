#include "features/events/offers/EventItems.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "framework/logging/ErrorReporting.h"

#include <algorithm>
#include <map>

namespace game {

using Worth = std::map<int, std::string>; // objects by what they are worth

static Worth WorthOfCoins() {
    Worth worth;
    for (int level = 1;
         const auto* coin = MatchObjectDefinition::Find("Magic_Coin_" + std::to_string(level) + "_Root");
         ++level)
        if (coin->Strength >= 1) worth.emplace(int(coin->Strength), coin->PrefabName);
    return worth;
}

static std::vector<std::string> ThingsOf(const VGEventDefinition& event, const VGEventRewardItem& item) {
    const auto& points = event.Document().CurrencyToPrefabNameDict;
    if (item.IsPremiumCurrency()) return {};
    if (item.IsSoftCurrency()) return Currencies::GetCurrencyRewards(WorthOfCoins(), item.Amount);
    if (item.IsEventCurrency())
        return Currencies::GetCurrencyRewards(Worth(points.begin(), points.end()), item.Amount);
    if (MatchObjectDefinition::Find(item.PrefabName))
        return {std::size_t(std::max(item.Amount, 0)), item.PrefabName};
    ErrorReporting::RecordException("Missing Object Definition for event offer item",
                                    "Prefab doesnt have a MatchObjectDefinition",
                                    {{"prefab_name", item.PrefabName}});
    return {};
}
void EventItems::AddThings(const VGEventDefinition& event, const VGEventRewardItem& item,
                           std::vector<std::string>& things) {
    const auto more = ThingsOf(event, item);
    things.insert(things.end(), more.begin(), more.end());
}
void EventItems::AddGems(const VGEventRewardItem& item, Goods& goods) {
    if (item.IsPremiumCurrency()) goods.currencies.push_back({CurrencyID::Premium, item.Amount});
}

} // namespace game
