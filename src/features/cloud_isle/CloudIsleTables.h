#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"

#include <array>
#include <set>
#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

ENUM(CloudIsleDifficulty, int, Invalid = 0, VeryEasy, Easy, Medium, Hard, VeryHard)
ENUM(CloudIsleRewardTier, int, Invalid = 0, ChestShard, Tier1, Tier2, Tier3, Tier4)

// Something that a lock may ask for.
struct CloudIsleLockItem {
    const MatchObjectDefinition* kind = nullptr;
    float difficultyModifier = 1; // for the merges that it needs
    std::string prerequisite;     // a chain that the player must have seen in his camp, or ""
    const MatchObjectDefinition* measuredBy = nullptr; // the kind whose merges count
};

struct CloudIsleBucket {
    static constexpr int k_locks = 10;

    std::string name;
    int maxCampScore = 0;
    std::array<CloudIsleDifficulty, k_locks> difficulties{}; // the first Invalid ends the chain
    std::array<engine::OrderedMap<CloudIsleRewardTier, int>, k_locks> rewards;
};

// What the isle may ask for and give. Read once; what doesn't fit is reported and left out.
struct CloudIsleTables {
    static const CloudIsleTables& Get();

    std::vector<std::string> firstLocks; // what every newcomer is asked for
    std::vector<CloudIsleLockItem> items;
    engine::OrderedMap<CloudIsleRewardTier, std::string> lootTables;
    std::vector<CloudIsleBucket> buckets;

    // For a camp of so many points. Null when there are none at all.
    const CloudIsleBucket* BucketFor(int campScore) const;
    bool IsPrerequisite(const std::string& chain) const;
};

} // namespace game
