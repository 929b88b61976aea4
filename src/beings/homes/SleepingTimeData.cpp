/*
 * Holds the tiers of the sleeping time table and answers what a number of stars is worth in work,
 * sleep and gems. LoadData must run before the lookups, which otherwise find no tier and throw. A
 * star count is first turned into a mastery level, and the level is the index of the tier whose
 * values are read.
 */
#include "beings/homes/SleepingTimeData.h"

#include "data/ExcelTextDataObject.h"

#include <algorithm>
#include <array>
#include <vector>

namespace game {

ENUM(Data_SleepingTime, int, STAR_AMOUNT, VERY_LOW_ACTION_COUNT, LOW_ACTION_COUNT, MID_ACTION_COUNT,
     HIGH_ACTION_COUNT, LOW_SLEEP_TIME, MID_SLEEP_TIME, HIGH_SLEEP_TIME, VERY_LOW_COST, LOW_COST, MID_COST,
     HIGH_COST)

struct SleepingTimeTier {
    int starThreshold;
    std::array<int, 4> actionCounts;
    std::array<int, 3> sleepingTimes;
    std::array<int, 4> gemSkipCosts;
};
static std::vector<SleepingTimeTier> s_sleepingTiers;

void SleepingTimeData::LoadData() {
    using enum Data_SleepingTime;
    // Cleared before the table is looked for, so without a table no old tiers remain.
    s_sleepingTiers.clear();
    const auto* table = ExcelTextDataObject::Find<Data_SleepingTime>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        const auto at = [&](Data_SleepingTime column) { return row[column].Int32(); };
        s_sleepingTiers.push_back(
            {at(STAR_AMOUNT),
             {at(VERY_LOW_ACTION_COUNT), at(LOW_ACTION_COUNT), at(MID_ACTION_COUNT), at(HIGH_ACTION_COUNT)},
             {at(LOW_SLEEP_TIME), at(MID_SLEEP_TIME), at(HIGH_SLEEP_TIME)},
             {at(VERY_LOW_COST), at(LOW_COST), at(MID_COST), at(HIGH_COST)}});
    }
}

SleepingTimeData::Mastery SleepingTimeData::GetMasteryLevelDataFromStarCount(int starCount) {
    int level = 0, reached = 0;
    // Rows must come with rising thresholds. With 10 and 30, 15 stars give level 1 with 5 of 20
    // points; 30 stars give level 2 with 0 of 0.
    for (const SleepingTimeTier& tier : s_sleepingTiers) {
        if (starCount < tier.starThreshold) return {level, starCount - reached, tier.starThreshold - reached};
        ++level;
        reached = tier.starThreshold;
    }
    return {level, starCount - reached, 0};
}

static const SleepingTimeTier& TierAt(int starCount) {
    // With all tiers complete the level is one past the last index, hence the limit. Without tiers
    // the index becomes -1, which turns into a huge number, and at() throws.
    const int last = int(s_sleepingTiers.size()) - 1;
    return s_sleepingTiers.at(std::size_t(std::min(SleepingTimeData::GetMasteryLevel(starCount), last)));
}

template <class Variant> static int ValueOf(const auto& values, Variant variant, int withoutSuchVariant = 0) {
    const auto place = std::size_t(variant);
    return place < values.size() ? values[place] : withoutSuchVariant;
}

int SleepingTimeData::GetSleepingTimeAtStarCount(int starCount, SleepingTimeVariant variant) {
    return ValueOf(TierAt(starCount).sleepingTimes, variant);
}
int SleepingTimeData::GetBaseWorkCapacityAtMasteryLevel(int masteryLevel, WorkCapacityVariant variant) {
    // The level isn't limited here: the one reached by completing all tiers throws.
    return ValueOf(s_sleepingTiers.at(std::size_t(masteryLevel)).actionCounts, variant);
}
int SleepingTimeData::GetBaseWorkCapacityAtStarCount(int starCount, WorkCapacityVariant variant) {
    return ValueOf(TierAt(starCount).actionCounts, variant);
}
int SleepingTimeData::GetGemSkipCost(int starCount, WorkCapacityVariant variant) {
    const auto& costs = TierAt(starCount).gemSkipCosts;
    return ValueOf(costs, variant, costs.front());
}

} // namespace game
