#pragma once

#include "data/time/TimeStamp.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>

namespace game {

// The names of events that are sent once in a player's life.
struct AnalyticsEventsLookup : engine::OrderedSet<std::string> {
    bool HasEvent(const std::string& name) const { return Contains(name); }
    bool MarkEventAsSent(const std::string& name) {
        return !name.empty() && Add(name);
    } // true when it is new
};

// What the player has done over all sessions, for the maker's statistics.
struct SaveData_InnerMetrics {
    static constexpr const char* FileID = "_InnerMetrics";
    static constexpr int k_binaryFormat = 10;

    int GemsSpent = 0, GemsPurchased = 0, NumPurchasesMade = 0, NumAdsWatched = 0;
    bool MetricsOn = true; // the player allows analytics
    SaveData_TimeStamp TimeStamp_FirstSession = TimeStamp().GetSaveDataObject();
    std::optional<SaveData_TimeStamp> TimeStamp_MostRecentSpend;
    SaveData_TimeStamp TimeStamp_MostRecentAdDialog = TimeStamp().GetSaveDataObject();
    int DollarsSpent = 0;
    int chestOpenWithGem = 0;
    AnalyticsEventsLookup AnalyticsEvents;

    FIELDS_NAMED(SaveData_InnerMetrics, (GemsSpent, "0"), (GemsPurchased, "1"), (NumPurchasesMade, "2"),
                 (NumAdsWatched, "3"), (MetricsOn, "4"), (TimeStamp_FirstSession, "5"),
                 (TimeStamp_MostRecentSpend, "6"), (TimeStamp_MostRecentAdDialog, "7"), (DollarsSpent, "8"),
                 (chestOpenWithGem, "9"), (AnalyticsEvents, "10"))
};

} // namespace game
