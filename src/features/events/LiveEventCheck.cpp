#include "features/events/LiveEventCheck.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "features/events/LiveEventDocument.h"
#include "framework/logging/ErrorReporting.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

#include <fmt/ranges.h>

namespace game {

using engine::Error;

// More than any event needs, and few enough for every device.
static constexpr int k_mostThings = 1000, k_mostPoints = 1'000'000, k_mostGems = 100'000;

static void CheckNumber(const char* what, std::int64_t number, std::int64_t least, std::int64_t most) {
    if (number < least || number > most)
        throw Error(std::string(what) + " can't be " + std::to_string(number));
}
static void CheckKind(const std::string& kind) {
    if (!MatchObjectDefinition::Find(kind))
        throw MissingKind("there is no kind of object named \"" + kind + "\"");
}

static void CheckTimes(const VGLiveEventResponse& event) {
    constexpr std::int64_t k_year3000 = 32'503'680'000;
    CheckNumber("TeaserStartDateTimestamp", event.TeaserStartDateTimestamp, 0, k_year3000);
    CheckNumber("StartDateTimestamp", event.StartDateTimestamp, 0, k_year3000);
    CheckNumber("EndDateTimestamp", event.EndDateTimestamp, 0, k_year3000);
}

// An event may neither take over a level of the game nor reach a file beside those of levels.
static void CheckLevel(const VGLiveEventResponse& event) {
    const std::string& name = event.CustomParameters->levelName;
    const std::string base = event.RerunParameters ? event.RerunParameters->levelNameBase : "";
    const auto isPlain = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    if (name.size() > 100 || !std::ranges::all_of(name, isPlain))
        throw Error("\"" + name + "\" can't be the name of a level");
    if (name.empty() || name == Globals::k_homeLevelID) return;
    const std::string& played = base.empty() ? name : base;
    const LevelData* level = LevelDataManager::Find(played);
    if (!level) throw Error("there is no level " + played);
    const LevelData* taken = LevelDataManager::Find(name);
    if (!level->IsEventLevel() || (taken && !taken->IsEventLevel()))
        throw Error(name + " isn't a level for events");
}

// Who makes events wants to know which prizes this game lacks.
static void ReportMissingPrizes(const LiveEventRewardTierRO& tier) {
    const auto isMissing = [](const std::string& kind) { return !MatchObjectDefinition::Find(kind); };
    if (isMissing(tier.RewardObjectID))
        return ErrorReporting::RecordException("MissingEventRewardPrefab", "Missing event reward prefab",
                                               {{"bundle_reward", tier.RewardObjectID}});
    std::set<std::string> missing;
    for (const auto& rewards : tier.RewardObjectIDPerLevel)
        for (const auto& [kind, count] : rewards)
            if (isMissing(kind)) missing.insert(kind);
    if (!missing.empty())
        ErrorReporting::RecordException(
            "MissingEventRewardPerLevelPrefab", "Missing event reward per level prefab",
            {{"bundle_reward_id_per_Level", fmt::format("{}", fmt::join(missing, ","))}});
}

static void CheckPrizes(const std::vector<LiveEventRewardTierRO>& tiers) {
    CheckNumber("the number of prizes", std::int64_t(tiers.size()), 1, 100);
    int before = 0;
    for (const LiveEventRewardTierRO& tier : tiers) {
        CheckNumber("the threshold of a prize", tier.Tier, before, k_mostPoints);
        before = tier.Tier;
        ReportMissingPrizes(tier);
        CheckKind(tier.RewardObjectID);
        for (const auto& rewards : tier.RewardObjectIDPerLevel)
            for (const auto& [kind, count] : rewards) {
                CheckKind(kind);
                CheckNumber("the size of a prize", count, 0, k_mostThings);
            }
    }
}

using Worth = std::map<int, std::string>;

// Points are paid out as objects.
static void CheckPoints(const char* what, const Worth& worth, std::int64_t points) {
    CheckNumber(what, points, 0, k_mostPoints);
    std::int64_t objects = 0;
    for (auto entry = worth.rbegin(); entry != worth.rend(); ++entry) {
        objects += points / entry->first;
        points %= entry->first;
    }
    CheckNumber("the number of objects", objects, 0, k_mostThings);
}

static void CheckChest(const LiveEventGachaTierRO& chest, const Worth& worth) {
    CheckNumber("the price of a chest", chest.Cost, 0, k_mostGems);
    CheckPoints("the points in a chest", worth, chest.MinResource);
    CheckPoints("the points in a chest", worth, chest.MaxResource);
    CheckNumber("MinRewards", chest.MinRewards, 0, 100);
    CheckNumber("MaxRewards", chest.MaxRewards, 0, 100);
    CheckNumber("the things in a chest", std::int64_t(chest.Items.size()), 0, 100);
    for (const LiveEventGachaEntryRO& item : chest.Items) {
        CheckNumber("Weight", item.Weight, 0, k_mostPoints);
        CheckNumber("Quantity", item.Quantity, 0, 100);
    }
}

static void CheckItems(const std::vector<VGEventRewardItem>& items, const Worth& worth) {
    CheckNumber("the number of gifts", std::int64_t(items.size()), 0, 20);
    for (const VGEventRewardItem& item : items)
        if (item.IsEventCurrency())
            CheckPoints("Amount", worth, item.Amount);
        else
            CheckNumber("Amount", item.Amount, 0, item.IsPremiumCurrency() ? k_mostGems : k_mostThings);
}

static void CheckWell(const VGEventWishingWell::Config& well) {
    CheckNumber("WishCostGems", well.WishCostGems, 0, k_mostGems);
    CheckNumber("WishCostItemCount", well.WishCostItemCount, 1, k_mostThings);
    CheckKind(well.WishCostItemId);
    CheckKind(well.WishChooseItemId);
    CheckNumber("the number of wishes", std::int64_t(well.Goals.size()), 1, 100);
    for (const VGEventWishingWell::GoalConfig& goal : well.Goals) {
        constexpr int k_month = 30 * 86400;
        CheckNumber("the weight of a wish", goal.Weight, 0, k_mostPoints);
        CheckNumber("the seconds of a wish", goal.Duration, 1, k_month);
    }
    for (const std::vector<int>& row : well.PointsLookupTable)
        for (const int points : row) CheckNumber("the points for a merge", points, 0, k_mostThings);
}

static void LeaveOutUnknown(std::vector<OverrideItem>& overrides, bool mayBeTables) {
    std::erase_if(overrides, [&](const OverrideItem& item) {
        const bool isTable = mayBeTables && !LootItemChancePair(item.ItemTo, 1).m_subLootTableName.empty();
        if (isTable || MatchObjectDefinition::Find(item.ItemTo)) return false;
        ErrorReporting::RecordException("MissingEventOverride",
                                        "An event turns things into what this game lacks",
                                        {{"item_from", item.ItemFrom}, {"item_to", item.ItemTo}});
        return true;
    });
}

// One that brings things without a pause, or never takes them along, would bury the board.
static void LeaveOutStorms(std::vector<VGEventWishingWell::WindLootConfig>& winds) {
    std::erase_if(winds, [](const VGEventWishingWell::WindLootConfig& wind) {
        const bool isCalm = wind.SpeedRangeMin >= 0.05f && wind.SpeedRangeMax <= 100 &&
                            wind.WaveDelayMin >= 1 && wind.WaveCountMax <= 50;
        if (!isCalm)
            ErrorReporting::RecordException("EventWindLoot", "An event has a wind that can't blow",
                                            {{"wind_loot", wind.WindLootId}});
        return !isCalm;
    });
}

static void CheckCustom(const VGEventCustomData& custom, const Worth& worth) {
    for (const int gems : custom.doubleSpinCosts) CheckNumber("the price of a spin", gems, 0, k_mostGems);
    for (const VGEventActionReward& reward : custom.actionRewards)
        for (const VGeventActionRewardMultiplier& multiplier : reward.Multipliers)
            CheckNumber("CurrencyMultiplier", multiplier.CurrencyMultiplier, 0, k_mostThings);
    if (custom.wishingWell) CheckWell(*custom.wishingWell);
    CheckItems(custom.finalMissionRewards, worth);
    CheckItems(custom.offerItems, worth);
    if (!custom.eventOffers) return;
    CheckNumber("the number of offers", std::int64_t(custom.eventOffers->size()), 0, 20);
    for (const VGEventOffer& offer : *custom.eventOffers) CheckItems(offer.Items, worth);
}

void CheckLiveEvent(VGLiveEventResponse& event) {
    if (event.ID.empty() || event.ID.size() > 100) throw Error("it has no id");
    if (!event.RewardData || event.RewardData->Tiers.empty()) throw Error("it has no prizes");
    if (!event.CustomParameters) throw Error("it has no CustomParameters");
    CheckTimes(event);
    CheckLevel(event);
    CheckPrizes(event.RewardData->Tiers);
    Worth worth;
    for (const auto& [points, kind] : event.CurrencyToPrefabNameDict) {
        CheckNumber("the worth of an object", points, 1, k_mostPoints);
        CheckKind(kind);
        worth.emplace(points, kind);
    }
    CheckCustom(*event.CustomParameters, worth);
    ItemOverrideData& overrides = event.CustomParameters->itemOverrides;
    LeaveOutUnknown(overrides.MergeOverrides, true);
    LeaveOutUnknown(overrides.LootOverrides, false);
    if (event.CustomParameters->wishingWell) LeaveOutStorms(event.CustomParameters->wishingWell->WindLoot);
    if (event.GachaData)
        for (const auto& [size, chest] : event.GachaData->GachaTierMap) CheckChest(chest, worth);
}

} // namespace game
