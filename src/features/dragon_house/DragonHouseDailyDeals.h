#pragma once

#include "features/dragon_house/DragonHouseEvents.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "save/records/shop/SaveData_TimedShopEntry.h"

#include <optional>
#include <vector>

namespace game {

struct DragonHouseDailyDealEntryR0;

// Three things for a while at a lower price, and a gift for who bought them all.
class DragonHouseDailyDeals {
public:
    using Tier = TimedShopManager::PriceTier;

    struct Deal {
        Tier tier;
        const DragonHouseDailyDealEntryR0* entry;
        const MatchObjectDefinition* object; // that was drawn
        SaveData_TimedShopEntry* saved;

        int Cost() const; // the gift costs nothing
        bool IsRevealed() const;
        void Reveal();
    };
    static std::vector<Deal> All();  // the gift first; those that are no longer known are missing
    static void CheckRefreshItems(); // new ones, when it is time
    static std::int64_t GetSecondsRemaining();

    static int GetMoodPointsUnlockThreshold(Tier tier);
    static bool IsItemUnlocked(Tier tier);
    static int CountSoldOut(); // of the three
    static bool HasPurchasedAll();

    // The gift last.
    static std::vector<VGAnalyticsHelper::DragonHouseShopItem> GetDailyDealsItemsForAnalytics();
};

} // namespace game
