/*
 * Builds, from four data tables, the set of things that locks may ask for and the rewards they
 * give, and picks the bucket that fits a camp. The first call of Get reads everything in a fixed
 * order, and later calls return the same tables. Cells that can't be understood are mostly
 * reported and passed over, so one bad entry doesn't cost the rest of its table.
 */
#include "features/cloud_isle/CloudIsleTables.h"

#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "features/cloud_isle/CloudIsleExperiment.h"

#include <algorithm>

namespace game {

// Each of these enums stands for one table: RowsOf finds the table by the type, and the members
// pick the cells of a row. The ten difficulties and the ten rewards must each stay together in
// order, since ReadBucket gets the column by adding the lock's index to the first one.
ENUM(Data_CloudIsle_Misc, int, FtueLock1, FtueLock2, FtueLock3, LockItemBlacklist)
ENUM(Data_CloudIsle_LockChains, int, LockChainIds, DifficultyModifier, PrerequisiteChain,
     OverrideDifficultyItem)
ENUM(Data_CloudIsle_RewardLootTables, int, RewardTier, RewardLootTable)
ENUM(Data_CloudIsle_Buckets, int, BucketName, MaxCampScore, Lock1Difficulty, Lock2Difficulty, Lock3Difficulty,
     Lock4Difficulty, Lock5Difficulty, Lock6Difficulty, Lock7Difficulty, Lock8Difficulty, Lock9Difficulty,
     Lock10Difficulty, Lock1Rewards, Lock2Rewards, Lock3Rewards, Lock4Rewards, Lock5Rewards, Lock6Rewards,
     Lock7Rewards, Lock8Rewards, Lock9Rewards, Lock10Rewards)

template <class Columns> static const std::deque<ExcelRowData>& RowsOf() {
    // Static because a reference to it is returned. A missing table thus reads like one without
    // rows.
    static const std::deque<ExcelRowData> s_none;
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Columns>();
    return table ? table->Rows : s_none;
}

// --- What locks may ask for ---

static bool CanBeAskedFor(const MatchObjectDefinition& kind, const std::set<std::string>& blacklist) {
    return !kind.IsEgg && !kind.IsADragon() && !kind.IsWonder() && kind.AreaInTiles() == 1 &&
           !blacklist.contains(kind.PrefabName);
}

static void AddItemsOf(const ExcelRowData& row, const std::set<std::string>& blacklist,
                       std::vector<CloudIsleLockItem>& items) {
    using Column = Data_CloudIsle_LockChains;
    const std::string& id = row[Column::LockChainIds].String();
    const float modifier = row[Column::DifficultyModifier].Float();
    if (id.empty() || modifier <= 0) return;

    std::string prerequisite = row[Column::PrerequisiteChain].String();
    // An unknown chain is cleared after the report, so the items of this row then have no
    // prerequisite instead of one that can't be met.
    if (!prerequisite.empty() && !DiscoveryChain::DiscoveryChains().ContainsKey(prerequisite)) {
        row[Column::PrerequisiteChain].Report("is no chain");
        prerequisite.clear();
    }
    const std::string& measure = row[Column::OverrideDifficultyItem].String();
    const MatchObjectDefinition* measuredBy =
        measure.empty() ? nullptr : MatchObjectDefinition::Find(measure);
    if (!measure.empty() && !measuredBy) row[Column::OverrideDifficultyItem].Report("is no object");

    // Without an override each kind is measured by itself. Unfit kinds are dropped without a
    // report: a chain of five with one on the blacklist adds four items.
    const auto add = [&](const MatchObjectDefinition* kind) {
        if (kind && CanBeAskedFor(*kind, blacklist))
            items.push_back({kind, modifier, prerequisite, measuredBy ? measuredBy : kind});
    };
    // A chain goes before an object of the same name.
    if (DiscoveryChain::DiscoveryChains().ContainsKey(id))
        for (const MatchObjectDefinition* kind : DiscoveryChain::DiscoveryChains()[id]->Chain) add(kind);
    else if (const MatchObjectDefinition* kind = MatchObjectDefinition::Find(id))
        add(kind);
    else
        row[Column::LockChainIds].Report("is neither a chain nor an object");
}

// --- What they give ---

// "Tier1:2,ChestShard:1"
static engine::OrderedMap<CloudIsleRewardTier, int> ReadRewards(const ExcelCellData& cell) {
    engine::OrderedMap<CloudIsleRewardTier, int> rewards;
    for (const std::string& pair : cell.StringArray()) {
        const std::vector<std::string> parts = engine::Split(pair, ':');
        const auto tier = engine::EnumParse<CloudIsleRewardTier>(parts[0]);
        const auto amount = parts.size() == 2 ? engine::ParseNumber<int>(parts[1]) : std::nullopt;
        // Both parts must be right: "Tier1" has no amount and "Tier1:2:3" has three parts, so each
        // is reported and skipped while the other pairs still count.
        if (tier && amount)
            rewards.Set(*tier, *amount);
        else
            cell.Report("has the reward \"" + pair + "\", which isn't like Tier1:2");
    }
    return rewards;
}

static CloudIsleBucket ReadBucket(const ExcelRowData& row) {
    using Column = Data_CloudIsle_Buckets;
    CloudIsleBucket bucket{row[Column::BucketName].String(), row[Column::MaxCampScore].Int32()};
    for (int lock = 0; lock < CloudIsleBucket::k_locks; ++lock) {
        // For the fourth lock the index is 3, and Lock1Rewards + 3 is Lock4Rewards.
        const auto at = [&](Column first) { return row[Column(int(first) + lock)]; };
        bucket.difficulties[std::size_t(lock)] = at(Column::Lock1Difficulty).Enum<CloudIsleDifficulty>();
        // An empty cell leaves the lock without rewards and isn't reported.
        if (at(Column::Lock1Rewards).HasValue())
            bucket.rewards[std::size_t(lock)] = ReadRewards(at(Column::Lock1Rewards));
    }
    return bucket;
}

const CloudIsleTables& CloudIsleTables::Get() {
    // Filled once, at the first call, so the data tables must be loaded by then: what is missing
    // at that moment stays missing.
    static const CloudIsleTables s_tables = [] {
        CloudIsleTables tables;
        std::set<std::string> blacklist;
        for (const ExcelRowData& row : RowsOf<Data_CloudIsle_Misc>()) {
            using Column = Data_CloudIsle_Misc;
            for (const Column lock : {Column::FtueLock1, Column::FtueLock2, Column::FtueLock3})
                if (MatchObjectDefinition::Find(row[lock].String()))
                    tables.firstLocks.push_back(row[lock].String());
            blacklist.insert(row[Column::LockItemBlacklist].String());
        }
        // The blacklist has to be complete before this loop, as AddItemsOf checks each kind
        // against it.
        for (const ExcelRowData& row : RowsOf<Data_CloudIsle_LockChains>())
            AddItemsOf(row, blacklist, tables.items);
        for (const ExcelRowData& row : RowsOf<Data_CloudIsle_RewardLootTables>()) {
            using Column = Data_CloudIsle_RewardLootTables;
            tables.lootTables.Add(row[Column::RewardTier].Enum<CloudIsleRewardTier>(),
                                  row[Column::RewardLootTable].String());
        }
        for (const ExcelRowData& row : RowsOf<Data_CloudIsle_Buckets>())
            if (row[Data_CloudIsle_Buckets::BucketName].HasValue()) tables.buckets.push_back(ReadBucket(row));
        return tables;
    }();
    return s_tables;
}

const CloudIsleBucket* CloudIsleTables::BucketFor(int campScore) const {
    const auto& overrides = k_cloudIsleExperiment->BucketOverrideData;
    // The first bucket whose limit isn't exceeded wins, so the rows must stand in rising order.
    // With limits 100, 500 and 1000, a score of 100 gets the first, 101 the second, and 5000 falls
    // through to the last. An override above zero replaces the limit: with 50 for the first
    // bucket, 100 gets the second.
    for (const CloudIsleBucket& bucket : buckets) {
        const auto own = std::ranges::find(overrides, bucket.name, &CloudIsleBucketExperimentData::BucketId);
        const bool isOverridden = own != overrides.end() && own->MaxCampScore > 0;
        if (campScore <= (isOverridden ? own->MaxCampScore : bucket.maxCampScore)) return &bucket;
    }
    return buckets.empty() ? nullptr : &buckets.back();
}

bool CloudIsleTables::IsPrerequisite(const std::string& chain) const {
    // Items without a condition hold "" as prerequisite, so an empty chain would match them if it
    // weren't ruled out first.
    return !chain.empty() && std::ranges::find(items, chain, &CloudIsleLockItem::prerequisite) != items.end();
}

} // namespace game
