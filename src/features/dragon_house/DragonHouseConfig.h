#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/OrderedMap.h"
#include "features/beacons/BeaconExperiments.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "framework/infra/VGJson.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// What the dragon house is like: a document that comes as an experiment. In all its lists the first entry
// that fits holds, so their order counts. A damaged entry costs only itself.

struct DragonHouseMPRangeEntryR0 {
    std::string RangeLabel;
    int Min = 0, Max = 0; // mood points, both included
    FIELDS(DragonHouseMPRangeEntryR0, RangeLabel, Min, Max)

    bool InRange(int moodPoints) const { return Min <= moodPoints && moodPoints <= Max; }
};
struct DragonHouseMPRangeR0 {
    ReadableMembers<std::string, DragonHouseMPRangeEntryR0> MPRangeMap;
    FIELDS(DragonHouseMPRangeR0, MPRangeMap)
};

struct DragonHouseGachaEntryR0 {
    std::string RewardId;
    int Weight = 0;
    int Quantity = 0; // given when it is drawn
    int OWeight = 0;  // how good it looks on the card
    FIELDS(DragonHouseGachaEntryR0, RewardId, Weight, Quantity, OWeight)
};
// A surprise: a box, and what may be in it.
struct DragonHouseGachaTierR0 {
    std::string PrefabName;
    CurrencyID Currency = CurrencyID::NONE;
    int Cost = 0;
    int MinRewards = 0, MaxRewards = 0;
    ReadableEntries<DragonHouseGachaEntryR0> Items;
    FIELDS(DragonHouseGachaTierR0, PrefabName, Currency, Cost, MinRewards, MaxRewards, Items)
};
struct DragonHouseGachaR0 {
    ReadableEntries<DragonHouseGachaTierR0> GachaTierMap;
    FIELDS(DragonHouseGachaR0, GachaTierMap)

    const DragonHouseGachaTierR0* TryGet(const std::string& prefabName) const; // or null
};

struct DragonHouseDailyDealEntryR0 {
    std::string TimedShopId;
    std::string LootOrPrefabId;
    TimedShopManager::PriceTier PriceTier = TimedShopManager::PriceTier::One;
    int Weight = 0, BaseCost = 0;
    CurrencyID Currency = CurrencyID::NONE;
    int SaleLimitRangeMin = 0, SaleLimitRangeMax = 0;
    std::string Tag;
    bool RequiredDiscovery = false;
    FIELDS(DragonHouseDailyDealEntryR0, TimedShopId, LootOrPrefabId, PriceTier, Weight, BaseCost, Currency,
           SaleLimitRangeMin, SaleLimitRangeMax, Tag, RequiredDiscovery)
};
struct DailyDealsConfig {
    std::vector<int> MoodPointsUnlock{10, 20, 50, 100}; // of each slot
    ReadableEntries<DragonHouseDailyDealEntryR0> Items;
    FIELDS(DailyDealsConfig, MoodPointsUnlock, Items)
};

struct DragonHouseDustEntryR0 {
    std::string MPRange;                                    // a key of the ranges
    int DailyDustMin = 0, DailyDustMax = 0;                 // in a batch of bunnies; less than the most
    int TimeOutSeconds = 0;                                 // then a bunny that was found goes by itself
    int HiddenBunnyChanceMin = 0, HiddenBunnyChanceMax = 0; // how many can't be seen
    FIELDS(DragonHouseDustEntryR0, MPRange, DailyDustMin, DailyDustMax, TimeOutSeconds, HiddenBunnyChanceMin,
           HiddenBunnyChanceMax)
};
struct DragonHouseDustR0 {
    ReadableEntries<DragonHouseDustEntryR0> DustEntries;
    FIELDS(DragonHouseDustR0, DustEntries)
};

struct DragonHouseDustPremiumShopEntryR0 {
    std::string SaveId, Prefab;
    std::string MPRange; // the label of a range
    int Cost = 0;
    CurrencyID Currency = CurrencyID::NONE;
    std::string Tag;
    int Order = 0;
    FIELDS(DragonHouseDustPremiumShopEntryR0, SaveId, Prefab, MPRange, Cost, Currency, Tag, Order)
};
struct DragonHouseDustPremiumShopR0 {
    ReadableEntries<DragonHouseDustPremiumShopEntryR0> ShopEntries;
    FIELDS(DragonHouseDustPremiumShopR0, ShopEntries)
};

// Dust bunnies run into the camp when all of the house were found.
struct DragonHouseMayhemR0 {
    bool Enabled = false;
    int MayhemDuration = 0; // seconds
    int BunnySpawnAmount = 0;
    std::string DefaultCrateId, SpecialCrateID;
    int SpecialCrateInterval = 0; // every so many crates one is special; below 1: none
    FIELDS_NAMED(DragonHouseMayhemR0, (Enabled, "enabled"), (MayhemDuration, "mayhemDuration"),
                 (BunnySpawnAmount, "spawnAmount"), (DefaultCrateId, "defaultCrateId"),
                 (SpecialCrateID, "specialCrateId"), (SpecialCrateInterval, "specialCrateInterval"))

    bool IsValid() const { return MayhemDuration > 0 && BunnySpawnAmount > 0 && !DefaultCrateId.empty(); }
};

// Gifts for the camp, for so many mood points.
struct DragonHouseCCRewardsEntryR0 {
    std::string RewardID;
    int Moodpoints = 0;
    std::string PrefabName;
    int Amount = 0;
    FIELDS(DragonHouseCCRewardsEntryR0, RewardID, Moodpoints, PrefabName, Amount)
};
struct DragonHouseCCRewardsR0 {
    bool Enabled = false;
    ReadableEntries<DragonHouseCCRewardsEntryR0> Items;
    FIELDS(DragonHouseCCRewardsR0, Enabled, Items)
};

struct TutorialConfig {
    std::vector<std::string> RiggedItemDusts;              // the first bunnies
    std::optional<DragonHouseGachaTierR0> RiggedGachaData; // the first surprise, which gives all of it
    int InventoryVisibilityDustThreshold = 0;
    FIELDS_NAMED(TutorialConfig, (RiggedItemDusts, "rigged_item_dusts"), (RiggedGachaData, "rigged_gacha"),
                 (InventoryVisibilityDustThreshold, "inventory_vis_dust_threshold"))
};

struct InventoryConfig {
    int TotalItemLimit = 42; // on the shelves and in the basket
    FIELDS_NAMED(InventoryConfig, (TotalItemLimit, "limit"))
};

struct DragonHouseConfig {
    bool Active = false;
    std::string DragonHouseId = "Level_House_4_Rooms"; // its level
    FeatureBeaconExperiment Beacon;
    DragonHouseMPRangeR0 MPRangeData;
    std::uint64_t DailyResetSeconds = 0;   // between new deals; 0: a day
    std::uint64_t DragonDustTimeDelta = 0; // between the last bunny of a batch and the next batch
    std::vector<std::string> UsedBunnies;
    DragonHouseDustR0 DustData;
    InventoryConfig Inventory;
    DragonHouseGachaR0 GachaData;
    DailyDealsConfig DailyDeals;
    DragonHouseDustPremiumShopR0 PremiumDustShop;
    TutorialConfig Tutorial;
    DragonHouseMayhemR0 MayhemConfig;
    DragonHouseCCRewardsR0 CCRewards;
    FIELDS_NAMED(DragonHouseConfig, (Active, "active"), (DragonHouseId, "dragonHouseId"), (Beacon, "beacon"),
                 (MPRangeData, "mpranges"), (DailyResetSeconds, "dailyResetSeconds"),
                 (DragonDustTimeDelta, "dragonDustTimeDelta"), (UsedBunnies, "usedBunnies"),
                 (DustData, "dust"), (Inventory, "inventory"), (GachaData, "gacha"),
                 (DailyDeals, "dailyDeals"), (PremiumDustShop, "premiumDustShop"), (Tutorial, "tutorial"),
                 (MayhemConfig, "mayhem"), (CCRewards, "ccrewards"))

    const DragonHouseMPRangeEntryR0* GetMPRange(const std::string& key) const; // or null
    const DragonHouseMPRangeEntryR0* GetMPRangeByLabel(const std::string& label) const;
    const DragonHouseDustEntryR0& GetDustConfig(int moodPoints) const;

    // Takes out what the house can't work with, and names each. Throws a FormatError when nothing is left of
    // what it needs. Needs the game's tables.
    std::vector<std::string> LeaveOutFaults();
};

// As it is sent: its keys in whatever case.
struct DragonHouseDocument : DragonHouseConfig {};
inline void WriteJson(engine::Json& json, const DragonHouseDocument& document) {
    json = engine::ToJson<DragonHouseConfig>(document);
}
inline void ReadJson(const engine::Json& json, DragonHouseDocument& document) {
    engine::FillFromJson<DragonHouseConfig>(json, document, {.ignoreCase = true});
}

// DragonHouseManager takes it once the tables are there against which it is checked.
struct DragonHouseExperimentData {
    DragonHouseDocument Config;
    FIELDS_NAMED(DragonHouseExperimentData, (Config, "config"))
};
inline ExperimentData<DragonHouseExperimentData> k_dragonHouseExperiment("hc_dragonhouse");

} // namespace game
