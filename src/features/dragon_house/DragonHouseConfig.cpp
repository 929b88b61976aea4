#include "features/dragon_house/DragonHouseConfig.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"

#include <algorithm>

namespace game {

// --- Looking something up ---

template <class List, class Test> static auto FirstThat(const List& list, Test test) {
    const auto found = std::ranges::find_if(list, test);
    return found == std::ranges::end(list) ? nullptr : &*found;
}

const DragonHouseGachaTierR0* DragonHouseGachaR0::TryGet(const std::string& prefabName) const {
    return FirstThat(GachaTierMap, [&](const auto& tier) { return tier.PrefabName == prefabName; });
}

const DragonHouseMPRangeEntryR0* DragonHouseConfig::GetMPRange(const std::string& key) const {
    return MPRangeData.MPRangeMap.Find(key);
}
const DragonHouseMPRangeEntryR0* DragonHouseConfig::GetMPRangeByLabel(const std::string& label) const {
    const auto* found = FirstThat(MPRangeData.MPRangeMap,
                                  [&](const auto& entry) { return entry.second.RangeLabel == label; });
    return found ? &found->second : nullptr;
}

const DragonHouseDustEntryR0& DragonHouseConfig::GetDustConfig(int moodPoints) const {
    const auto* found = FirstThat(DustData.DustEntries, [&](const DragonHouseDustEntryR0& entry) {
        const DragonHouseMPRangeEntryR0* range = GetMPRange(entry.MPRange);
        return range && range->InRange(moodPoints);
    });
    return found ? *found : DustData.DustEntries.front();
}

// --- Whether the house can work with it ---

static void Demand(bool isSound, const std::string& problem) {
    if (!isSound) throw engine::FormatError(problem);
}

static void CheckSurprise(const DragonHouseGachaTierR0& tier) {
    const std::string name = "the surprise \"" + tier.PrefabName + "\" ";
    Demand(MatchObjectDefinition::Find(tier.PrefabName), name + "is no object");
    Demand(tier.MinRewards >= 0 && tier.MinRewards <= tier.MaxRewards, name + "gives no number of things");
    Demand(std::ranges::all_of(tier.Items, [](const auto& item) { return item.Weight >= 0; }),
           name + "has a weight below 0");
}

void DragonHouseConfig::Check() const {
    const LevelData* level = LevelDataManager::Find(DragonHouseId);
    Demand(level && level->IsDragonHouseLevel(), "\"" + DragonHouseId + "\" is no house");
    Demand(!DustData.DustEntries.empty(), "nothing says how much dust there is");
    Demand(!UsedBunnies.empty(), "there are no bunnies");
    for (const std::string& bunny : UsedBunnies) {
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(bunny);
        Demand(kind && kind->Strength >= 1, "the bunny \"" + bunny + "\" has no dust");
    }
    Demand(!GachaData.GachaTierMap.empty(), "there are no surprises");
    std::ranges::for_each(GachaData.GachaTierMap, CheckSurprise);
    Demand(!DailyDeals.Items.empty(), "there are no deals");
    Demand(DailyDeals.MoodPointsUnlock.size() >= 3, "some deals never open");
}

void DragonHouseConfig::ForgetUnknownRewards() {
    for (DragonHouseGachaTierR0& tier : GachaData.GachaTierMap)
        std::erase_if(tier.Items, [](const DragonHouseGachaEntryR0& item) {
            const bool isUnknown = !MatchObjectDefinition::Find(item.RewardId);
            if (isUnknown)
                engine::Log::Error(
                    item.RewardId +
                    " object is not defined in the game. excluding it from Dragon House Gacha data.");
            return isUnknown;
        });
    std::erase_if(CCRewards.Items, [](const DragonHouseCCRewardsEntryR0& gift) {
        const bool isUnknown = !MatchObjectDefinition::Find(gift.PrefabName);
        if (isUnknown)
            engine::Log::Error("The house can't send the gift " + gift.RewardID + ": " + gift.PrefabName +
                               " is no object");
        return isUnknown;
    });
}

} // namespace game
