#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_SeasonalOffers {
    // Unix seconds
    std::int64_t LastSeenPromoTime = 0;
    std::int64_t LastOpenedShopTab_Chest = 0, LastOpenedShopTab_Build = 0, LastOpenedShopTab_Gem = 0;

    bool ShouldShowIntroPopup = true;
    std::string SeasonId;
    std::vector<std::string> PurchasedOffers, KnownActiveOffers;

    FIELDS_NAMED(SaveData_SeasonalOffers, (LastSeenPromoTime, "0"), (LastOpenedShopTab_Chest, "1"),
                 (LastOpenedShopTab_Build, "2"), (LastOpenedShopTab_Gem, "3"), (ShouldShowIntroPopup, "4"),
                 (SeasonId, "5"), (PurchasedOffers, "6"), (KnownActiveOffers, "7"))
};

} // namespace game
