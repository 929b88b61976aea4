/*
 * Keeps the state of the dragon house: stock, basket, daily deals, tutorial marks, bunnies and the
 * mayhem counters. The inventory is itself an ordered map from the name of a kind to its count,
 * and its methods treat a missing kind as a count of 0. Stock and basket are two separate maps of
 * that type, so moving an object from one to the other takes a change in both.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "save/records/features/SaveData_DustBunnies.h"
#include "save/records/shop/SaveData_TimedShopEntry.h"

#include <optional>

namespace game {

class MatchObjectDefinition;

// Objects by kind, in the order in which the kinds came.
struct SaveData_DragonHouse_Inventory : engine::OrderedMap<std::string, int> {
    int GetItemAmount(const MatchObjectDefinition& kind) const;
    void SetItemAmount(const MatchObjectDefinition& kind, int amount); // below 1: none
    void AddItemAmount(const MatchObjectDefinition& kind, int delta);
    // Of all kinds whose names contain none of the texts.
    int GetTotalItemCount(const std::vector<std::string>& excluded = {}) const;
};

struct SaveData_DragonHouse_DailyDeals {
    // Each place can be empty on its own, so check it before use.
    std::optional<SaveData_TimedShopEntry> Item1, Item2, Item3, ItemX;
    std::int64_t LastRefreshTime = 0; // Unix seconds

    FIELDS_NAMED(SaveData_DragonHouse_DailyDeals, (Item1, "0"), (Item2, "1"), (Item3, "2"), (ItemX, "3"),
                 (LastRefreshTime, "5"))

    void SetResfreshTimeNow();
};

struct SaveData_DragonHouse_Tutorial {
    bool DidSpawnRiggedItem = false, DidPurchaseRiggedGacha = false;

    FIELDS_NAMED(SaveData_DragonHouse_Tutorial, (DidSpawnRiggedItem, "0"), (DidPurchaseRiggedGacha, "1"))
};

struct SaveData_DragonHouse {
    SaveData_DragonHouse_Inventory InventoryData;
    SaveData_DragonHouse_Inventory Basket; // still to be placed
    SaveData_DragonHouse_DailyDeals DailyDeals;
    bool SeenDailyDeals = false;
    engine::OrderedSet<std::string> PlayerSeenShopItems, PlayerNotSeenInventoryItems;
    // Unlike the other flags of this record, it starts as true.
    bool MergeRequiresOverlap = true;
    bool BeaconUnlocked = false;
    int TotalMoodPoints = 0;
    SaveData_DragonHouse_Tutorial Tutorial;
    // Unsigned: subtracting a later time from an earlier one wraps to a huge number, so convert to
    // a signed type before taking differences.
    std::uint64_t DustSpawnTimestamp = 0; // when bunnies come again, Unix seconds
    SaveData_DustBunnies dustBunniesInDragonHouse, dustBunniesInCamp;
    std::uint64_t MayhemStartTimestamp = 0; // 0: none
    int MayhemStampCount = 0, MayhemCrateCollectedCount = 0;
    // The year isn't kept, so the same day a year later has the same number.
    int MayhemCrateCollectedDay = 0; // of the year, UTC
    bool MayhemCampIntroIsPending = false;
    engine::OrderedSet<std::string> CCRewards; // claimed
    // Needs a field of its own, because the peak can't be worked out from TotalMoodPoints once
    // that has fallen.
    int MaximumMoodPoints = 0;                 // highest ever

    // The keys of this record begin at "1", not at "0" as in its parts.
    FIELDS_NAMED(SaveData_DragonHouse, (InventoryData, "1"), (Basket, "2"), (DailyDeals, "3"),
                 (SeenDailyDeals, "4"), (PlayerSeenShopItems, "5"), (PlayerNotSeenInventoryItems, "6"),
                 (MergeRequiresOverlap, "7"), (BeaconUnlocked, "8"), (TotalMoodPoints, "9"), (Tutorial, "10"),
                 (DustSpawnTimestamp, "11"), (dustBunniesInDragonHouse, "12"), (dustBunniesInCamp, "13"),
                 (MayhemStartTimestamp, "14"), (MayhemStampCount, "15"), (MayhemCrateCollectedCount, "16"),
                 (MayhemCrateCollectedDay, "17"), (MayhemCampIntroIsPending, "18"), (CCRewards, "19"),
                 (MaximumMoodPoints, "20"))
};

} // namespace game
