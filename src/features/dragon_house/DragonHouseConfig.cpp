/*
 * Looks things up in the dragon house's config and weeds out what the game can't work with.
 * Lookups go through a list in order and take the first entry that fits. LeaveOutFaults changes
 * the lists in place, so it has to run before pointers into them are handed out, and before
 * GetDustConfig, which counts on at least one entry.
 */
#include "features/dragon_house/DragonHouseConfig.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/loot/LootTable.h"
#include "engine/base/Errors.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "ui/tooltips/LootInfo.h"

#include <algorithm>
#include <functional>

namespace game {

// --- Looking something up ---

template <class List, class Test> static auto FirstThat(const List& list, Test test) {
    // The result points into the list itself, so it holds only until the list changes or goes
    // away.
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
    // The label isn't the key, so the entries are searched one by one. What is found is a pair, of
    // which the range is the second half.
    const auto* found = FirstThat(MPRangeData.MPRangeMap,
                                  [&](const auto& entry) { return entry.second.RangeLabel == label; });
    return found ? &found->second : nullptr;
}

// Takes the first entry whose range holds the points, passing over those whose range is unknown.
// With ranges 0 to 9 and 10 to 49, 12 points take the second entry, while 60 fit neither and fall
// back to the first.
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
static bool IsObject(const std::string& name) {
    return MatchObjectDefinition::Find(name) != nullptr;
}

static bool HasDust(const std::string& bunny) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(bunny);
    return kind && kind->Strength >= 1;
}
constexpr int k_mostAtOnce = 100; // things or bunnies
constexpr int k_mostWeight = 1'000'000;
// A weight of 0 is let through here; HoldsSomething then asks that at least one prize of the box
// weighs more.
static bool CanBeDrawn(const DragonHouseGachaEntryR0& item) {
    return item.Weight >= 0 && item.Weight <= k_mostWeight && item.Quantity <= k_mostAtOnce &&
           IsObject(item.RewardId);
}
// Whatever is sold holds something: these, or what any of its kind gives.
static bool HoldsSomething(const DragonHouseGachaTierR0& tier, const MatchObjectDefinition& box) {
    if (tier.Items.empty()) return !LootInfo::Of(box).Items.empty();
    return std::ranges::any_of(tier.Items, [](const auto& item) { return item.Weight > 0; });
}
// The box must be known before its contents are looked at. Rewards from 2 to 5 pass, from 5 to 2
// or up to 101 don't.
static bool CanBeSold(const DragonHouseGachaTierR0& tier) {
    const MatchObjectDefinition* box = MatchObjectDefinition::Find(tier.PrefabName);
    return box && tier.Cost >= 0 && tier.MinRewards >= 0 && tier.MinRewards <= tier.MaxRewards &&
           tier.MaxRewards <= k_mostAtOnce && HoldsSomething(tier, *box);
}
static bool CanBeOffered(const DragonHouseDailyDealEntryR0& deal) {
    // The id may name a loot table or a single object, and the table is tried first. One known
    // object among its loots is enough.
    const auto* loot = LootTable::LootTables.Find(deal.LootOrPrefabId);
    // A free deal needs no currency, and a mystery deal counts as free whatever its cost: 0
    // without a currency passes, 50 without one passes only as a mystery.
    const bool isFree = deal.BaseCost == 0 || deal.PriceTier == TimedShopManager::PriceTier::Mystery;
    return deal.BaseCost >= 0 && (isFree || deal.Currency != CurrencyID::NONE) &&
           deal.Weight <= k_mostWeight &&
           (loot ? std::ranges::any_of((*loot)->GetAllLoots(), IsObject) : IsObject(deal.LootOrPrefabId));
}

std::vector<std::string> DragonHouseConfig::LeaveOutFaults() {
    std::vector<std::string> faults;
    // Erases the entries that fail the test and notes each, such as: the bunny "x". Those that
    // stay keep their order, on which the lookups depend. The name may be given as a member or as
    // a function, since std::invoke takes both.
    const auto keep = [&](auto& entries, const char* what, auto isSound, auto name) {
        std::erase_if(entries, [&](const auto& entry) {
            if (isSound(entry)) return false;
            faults.push_back(what + (" \"" + std::invoke(name, entry)) + "\"");
            return true;
        });
    };
    const auto keepRewards = [&](DragonHouseGachaTierR0& tier) {
        keep(tier.Items, "the prize", CanBeDrawn, &DragonHouseGachaEntryR0::RewardId);
    };
    keep(UsedBunnies, "the bunny", HasDust, std::identity());
    // Prizes go before boxes, because CanBeSold looks at what is left in them. A box that lost all
    // its prizes is then judged by what its kind gives.
    std::ranges::for_each(GachaData.GachaTierMap, keepRewards);
    if (Tutorial.RiggedGachaData) keepRewards(*Tutorial.RiggedGachaData);
    keep(GachaData.GachaTierMap, "the surprise", CanBeSold, &DragonHouseGachaTierR0::PrefabName);
    keep(DailyDeals.Items, "the deal", CanBeOffered, &DragonHouseDailyDealEntryR0::TimedShopId);
    keep(
        PremiumDustShop.ShopEntries, "the thing", [](const auto& thing) { return thing.Cost >= 0; },
        &DragonHouseDustPremiumShopEntryR0::SaveId);
    keep(
        CCRewards.Items, "the gift", [](const auto& gift) { return IsObject(gift.PrefabName); },
        &DragonHouseCCRewardsEntryR0::RewardID);
    constexpr std::uint64_t k_day = 86'400, k_longest = 366 * k_day;
    // 0 becomes a day, 86,400 seconds, and anything above 366 days is cut to 31,622,400.
    DailyResetSeconds = DailyResetSeconds == 0 ? k_day : std::min(DailyResetSeconds, k_longest);
    DragonDustTimeDelta = std::min(DragonDustTimeDelta, k_longest);
    // Cuts only what is too much; an amount of 0 or less stays and makes IsValid false.
    MayhemConfig.BunnySpawnAmount = std::min(MayhemConfig.BunnySpawnAmount, k_mostAtOnce);

    // The demands come after the weeding, so a list that lost all its entries above is caught like
    // one that was sent empty.
    const LevelData* level = LevelDataManager::Find(DragonHouseId);
    Demand(level && level->IsDragonHouseLevel(), "\"" + DragonHouseId + "\" is no house");
    Demand(!DustData.DustEntries.empty(), "nothing says how much dust there is");
    Demand(!UsedBunnies.empty(), "there are no bunnies");
    Demand(!GachaData.GachaTierMap.empty(), "there are no surprises");
    return faults;
}

} // namespace game
