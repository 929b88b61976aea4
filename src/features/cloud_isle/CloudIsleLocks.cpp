/*
 * Draws the row of objects the cloud isle asks for, with the rewards of each. Normally every item
 * in the tables is rated once by the merges it would take now, and then one is picked for each
 * difficulty of the bucket, leaving out names already used. The first row skips the rating and
 * takes fixed items from the tables. The save data is only read, so storing the locks and noting
 * that the first row was given are left to the caller.
 */
#include "features/cloud_isle/CloudIsleLocks.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/AXOManager.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "data/time/VGDate.h"
#include "engine/base/TextFormat.h"
#include "features/cloud_isle/CloudIsleExperiment.h"
#include "features/cloud_isle/CloudIsleTables.h"

#include <algorithm>
#include <cstdlib>

namespace game {

using Difficulty = CloudIsleDifficulty;

// --- How hard a thing is to get now ---

struct RatedLockItem {
    // Points into the shared tables, so a rating is meant only for the length of one draw.
    const CloudIsleLockItem* item;
    // Invalid together with 0 merges marks an item that can't be asked for: DrawItem neither
    // matches it nor accepts it as the nearest.
    Difficulty difficulty = Difficulty::Invalid;
    int merges = 0;
};

// The bounds are inclusive and must rise from class to class, as the first that fits wins. With
// the default tiers a score of 5 is Easy, 5.5 is Medium and anything above 40 is Invalid.
static Difficulty DifficultyOf(float score) {
    const CloudIsleDifficultyTiers& most = k_cloudIsleExperiment->DifficultyTiers;
    return score <= float(most.VeryEasy)   ? Difficulty::VeryEasy
           : score <= float(most.Easy)     ? Difficulty::Easy
           : score <= float(most.Medium)   ? Difficulty::Medium
           : score <= float(most.Hard)     ? Difficulty::Hard
           : score <= float(most.VeryHard) ? Difficulty::VeryHard
                                           : Difficulty::Invalid;
}

// Beginners aren't asked for things of which they know nothing yet.
static bool KnowsEnoughFor(const CloudIsleLockItem& item, const SaveData_CloudIsle& isle,
                           const CloudIsleBucket& bucket) {
    // A discovered chain is required in every bucket; the prerequisite counts only in Bucket_A,
    // and an empty one asks for nothing.
    const DiscoveryChain* chain = item.measuredBy->ChainObj;
    if (!chain || !DiscoveryChain::HasDiscoveredChain(chain->ChainId)) return false;
    const bool isForBeginners = bucket.name == "Bucket_A";
    return !isForBeginners || item.prerequisite.empty() ||
           std::ranges::count(isle.SeenPrerequisiteItems, item.prerequisite) > 0;
}

static RatedLockItem Rate(const CloudIsleLockItem& item, const SaveData_CloudIsle& isle,
                          const CloudIsleBucket& bucket) {
    const auto isAlive = [](const DrawnObject* object) { return !object->Dead(); };
    // A living object in the camp makes the item VeryEasy before knowledge or merges are looked
    // at. Its merges stay 0.
    if (std::ranges::any_of(DrawnObject::ObjectsOfKind(*item.measuredBy), isAlive))
        return {&item, Difficulty::VeryEasy};
    if (!KnowsEnoughFor(item, isle, bucket)) return {&item};
    const int merges = DrawnObject::GetNumMergesRequiredToObtain(item.measuredBy->PrefabName, 1, false);
    // A negative count gives no usable number of merges, so the item stays Invalid.
    if (merges < 0) return {&item};
    // The modifier affects the class but not the stored merges: 6 merges at 1.5 score 9, which is
    // Medium by default, while merges remains 6.
    return {&item, DifficultyOf(float(merges) * item.difficultyModifier), merges};
}

// Merges in the middle of the class.
static int TargetOf(Difficulty difficulty) {
    // Adding 1 rounds halves up, except in the first class. The default tiers give 1, 4, 8, 15 and
    // 30.
    const CloudIsleDifficultyTiers& most = k_cloudIsleExperiment->DifficultyTiers;
    switch (difficulty) {
    case Difficulty::VeryEasy:
        return most.VeryEasy / 2;
    case Difficulty::Easy:
        return (most.VeryEasy + most.Easy + 1) / 2;
    case Difficulty::Medium:
        return (most.Easy + most.Medium + 1) / 2;
    case Difficulty::Hard:
        return (most.Medium + most.Hard + 1) / 2;
    default:
        return (most.Hard + most.VeryHard + 1) / 2;
    }
}

// Where none of the class is left, the one that comes nearest to it. "" when there is nothing at all.
static std::string DrawItem(std::vector<RatedLockItem>& items, Difficulty difficulty,
                            const std::vector<std::string>& taken) {
    const int target = TargetOf(difficulty);
    const RatedLockItem* nearest = nullptr;
    // Shuffling makes the first match a random one and also settles ties between equally near
    // items. It reorders the caller's list, which is harmless as the order has no meaning there.
    engine::Random::Shared().Shuffle(items);
    for (const RatedLockItem& rated : items) {
        const std::string& name = rated.item->kind->PrefabName;
        if (std::ranges::count(taken, name) > 0) continue;
        if (rated.difficulty == difficulty) return name;
        const bool isNearer =
            !nearest || std::abs(target - rated.merges) < std::abs(target - nearest->merges);
        // Items with 0 merges are kept out, as their distance would say nothing. For a target of
        // 15, an item of 12 merges beats one of 20, being 3 away instead of 5.
        if (rated.merges > 0 && isNearer) nearest = &rated;
    }
    return nearest ? nearest->item->kind->PrefabName : "";
}

// --- The chain ---

// The item itself comes back with them.
static std::vector<std::string> DrawRewards(const std::string& item,
                                            const engine::OrderedMap<CloudIsleRewardTier, int>& amounts) {
    std::vector<std::string> rewards{item};
    for (const auto& [tier, amount] : amounts)
        for (int i = 0; i < amount; ++i) {
            const std::string* table = CloudIsleTables::Get().lootTables.Find(tier);
            // Chest shards have a fixed name and need no table. For other tiers a missing table or
            // an empty drop adds nothing, so there may be fewer rewards than the amounts say.
            const std::string reward =
                tier == CloudIsleRewardTier::ChestShard ? "Super_Chest_Shard"
                : table
                    ? LootTable::GetLoot_CreateIfNecessary(*table)->DropWeightedPrefabWithQuantities().name
                    : "";
            if (!reward.empty()) rewards.push_back(reward);
        }
    return rewards;
}

std::vector<SaveData_CloudIsleLock> DrawCloudIsleLocks(const SaveData_CloudIsle& isle,
                                                       const CloudIsleBucket& bucket) {
    const CloudIsleTables& tables = CloudIsleTables::Get();
    const bool isFirst = !isle.GeneratedFtueLocks;
    std::vector<RatedLockItem> items;
    if (!isFirst)
        for (const CloudIsleLockItem& item : tables.items) items.push_back(Rate(item, isle, bucket));

    // Starts with the earlier locks and grows with each pick, so a drawn item repeats neither
    // those nor one from this row.
    std::vector<std::string> taken = isle.PreviousLocks;
    std::vector<SaveData_CloudIsleLock> locks;
    for (std::size_t i = 0; i < bucket.difficulties.size(); ++i) {
        // The first Invalid ends the row, even if more difficulties follow. The first row also
        // ends when its fixed items run out.
        if (bucket.difficulties[i] == Difficulty::Invalid || (isFirst && i == tables.firstLocks.size()))
            break;
        const std::string item =
            isFirst ? tables.firstLocks[i] : DrawItem(items, bucket.difficulties[i], taken);
        // One failed draw discards the whole row, so the caller gets either a full set or an empty
        // list.
        if (item.empty()) return {};
        taken.push_back(item);
        // The position at the end of the id keeps locks made in the same second apart.
        // bucket.rewards needs an entry for each difficulty used, since both are read with the
        // same index.
        locks.push_back({.InstanceId = engine::FormatText("{0}_{1}_{2}", AXOManager::KVD(),
                                                          VGDate::CurrentUnixTimeInS_Synced(), i + 1),
                         .LockItem = item,
                         .IsFtue = isFirst,
                         .RewardItems = DrawRewards(item, bucket.rewards[i])});
    }
    return locks;
}

} // namespace game
