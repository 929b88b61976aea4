/*
 * Counts objects by the name of their kind and stamps the refresh of the daily deals. Adding goes
 * through setting, so neither leaves an entry below 1.
 */
#include "save/records/features/SaveData_DragonHouse.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "framework/infra/DateTimeUtils.h"

#include <algorithm>

namespace game {

int SaveData_DragonHouse_Inventory::GetItemAmount(const MatchObjectDefinition& kind) const {
    return GetOr(kind.PrefabName, 0);
}

void SaveData_DragonHouse_Inventory::SetItemAmount(const MatchObjectDefinition& kind, int amount) {
    if (amount < 1)
        Erase(kind.PrefabName);
    else
        Set(kind.PrefabName, amount);
}

void SaveData_DragonHouse_Inventory::AddItemAmount(const MatchObjectDefinition& kind, int delta) {
    // With 2 in stock, a delta of -3 gives -1, which erases the entry: the shortfall isn't
    // remembered or reported.
    SetItemAmount(kind, GetItemAmount(kind) + delta);
}

int SaveData_DragonHouse_Inventory::GetTotalItemCount(const std::vector<std::string>& excluded) const {
    int total = 0;
    // A text excludes a kind wherever it occurs in the name. An empty text occurs in every name
    // and makes the total 0.
    for (const auto& [kind, count] : *this)
        if (std::ranges::none_of(excluded, [&](const auto& text) { return kind.find(text) != kind.npos; }))
            total += count;
    return total;
}

void SaveData_DragonHouse_DailyDeals::SetResfreshTimeNow() {
    LastRefreshTime = DateTimeUtils::GetCurrentEpochSeconds();
}

} // namespace game
