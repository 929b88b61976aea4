#include "features/daily_streak/DailyStreakConfig.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"

#include <algorithm>

namespace game {

ENUM(Data_DailyStreak_Buckets, int, Bucket_ID, Dataset, DP_Threshold)
ENUM(Data_DailyStreak_Days_01, int, Day_ID, Reward_Prefab, Reward_Amount, Is_Unique, Has_Pedestal)
ENUM(Data_DailyStreak_Milestones, int, Milestone_ID, Day_Configs)
ENUM(Data_DailyStreak_Groups, int, Group_ID, Milestones, Is_Intro_Set)
ENUM(Data_DailyStreak_Flames, int, Prefab, EligibleDay)
ENUM(Data_DailyStreak_GemCost_Flat, int, Day_Index, Gem_Cost)

struct StreakBucket {
    std::string id;
    int dragonPower = 0; // that it takes
    engine::OrderedMap<std::string, DailyStreakDay> days;
};
static std::vector<StreakBucket> s_buckets; // by dragon power
static std::vector<DailyStreakMilestoneGroup> s_groups;

template <class Columns> static void ForEachRow(const std::string& name, const auto& use) {
    const ExcelTextDataObject* table = ExcelTextDataObject::Find(name);
    if (!table) return engine::Log::Error("There is no table " + name);
    for (const ExcelRowData& row : table->Rows)
        if (row.HasValue(Columns(0))) use(row);
}
template <class Columns> static void ForEachRow(const auto& use) {
    ForEachRow<Columns>("_" + EnumTableOf(Columns{}).TypeName(), use);
}

// --- Reading ---

static void LoadDays(StreakBucket& bucket, const std::string& dataset) {
    using enum Data_DailyStreak_Days_01;
    ForEachRow<Data_DailyStreak_Days_01>("_Data_" + dataset, [&](const ExcelRowData& row) {
        const auto* reward = MatchObjectDefinition::Find(row[Reward_Prefab].String());
        const int amount = row[Reward_Amount].Int32();
        if (!reward || amount < 1) return row[Reward_Prefab].Report("is no gift for a day");
        bucket.days.Set(row[Day_ID].String(), {row[Day_ID].String(), reward, amount, row[Is_Unique].Bool(),
                                               row[Has_Pedestal].Bool()});
    });
}

void DailyStreakConfig::Load() {
    s_buckets.clear();
    s_groups.clear();
    ForEachRow<Data_DailyStreak_Buckets>([](const ExcelRowData& row) {
        using enum Data_DailyStreak_Buckets;
        s_buckets.push_back({row[Bucket_ID].String(), row[DP_Threshold].Int32(), {}});
        LoadDays(s_buckets.back(), row[Dataset].String());
    });
    engine::OrderedMap<std::string, DailyStreakMilestone> milestones;
    ForEachRow<Data_DailyStreak_Milestones>([&](const ExcelRowData& row) {
        using enum Data_DailyStreak_Milestones;
        milestones.Add(row[Milestone_ID].String(),
                       {row[Milestone_ID].String(), row[Day_Configs].StringArray()});
    });
    ForEachRow<Data_DailyStreak_Groups>([&](const ExcelRowData& row) {
        using enum Data_DailyStreak_Groups;
        DailyStreakMilestoneGroup& group = s_groups.emplace_back();
        group.Id = row[Group_ID].String();
        group.IsIntroGroup = row[Is_Intro_Set].Bool();
        for (const std::string& id : row[Milestones].StringArray())
            if (const DailyStreakMilestone* milestone = milestones.Find(id))
                group.Milestones.push_back(*milestone);
            else
                row[Milestones].Report("names no milestone: " + id);
    });
}

bool DailyStreakConfig::IsLoaded() {
    return !s_groups.empty();
}

// --- Asking ---

// In a table whose rows ascend: the last one that has been reached, or the first.
static const auto* LastReached(const auto& rows, int reached, auto threshold) {
    const auto next = std::ranges::upper_bound(rows, reached, {}, threshold);
    return rows.empty() ? nullptr : &*(next == rows.begin() ? next : std::prev(next));
}

std::string DailyStreakConfig::BucketFor(int dragonPower) {
    const StreakBucket* bucket = LastReached(s_buckets, dragonPower, &StreakBucket::dragonPower);
    return bucket ? bucket->id : "";
}

const DailyStreakDay* DailyStreakConfig::FindDay(const std::string& bucketId, const std::string& dayId) {
    if (s_buckets.empty()) return nullptr;
    const auto bucket = std::ranges::find(s_buckets, bucketId, &StreakBucket::id);
    return (bucket == s_buckets.end() ? s_buckets.front() : *bucket).days.Find(dayId);
}

const DailyStreakMilestoneGroup* DailyStreakConfig::FindGroup(const std::string& id) {
    const auto group = std::ranges::find(s_groups, id, &DailyStreakMilestoneGroup::Id);
    return group == s_groups.end() ? nullptr : &*group;
}
const DailyStreakMilestoneGroup* DailyStreakConfig::GroupAfter(const std::string& id) {
    if (s_groups.empty()) return nullptr;
    const auto current =
        std::size_t(std::ranges::find(s_groups, id, &DailyStreakMilestoneGroup::Id) - s_groups.begin());
    for (std::size_t step = 1; step <= s_groups.size(); ++step)
        if (const auto& next = s_groups[(current + step) % s_groups.size()]; !next.IsIntroGroup) return &next;
    engine::Log::Error("All groups of the daily streak are for new players");
    return &s_groups[(current + 1) % s_groups.size()];
}

int DailyStreakConfig::GemCost(const std::string& table, int day) {
    using enum Data_DailyStreak_GemCost_Flat;
    const std::string standard = "_Data_DailyStreak_GemCost_Flat";
    const bool isThere = !table.empty() && ExcelTextDataObject::Find(table);
    std::vector<std::pair<int, int>> costs;
    ForEachRow<Data_DailyStreak_GemCost_Flat>(isThere ? table : standard, [&](const ExcelRowData& row) {
        costs.emplace_back(row[Day_Index].Int32(), row[Gem_Cost].Int32());
    });
    const auto* cost = LastReached(costs, day, &std::pair<int, int>::first);
    return cost ? cost->second : 0;
}

std::string DailyStreakConfig::FlameFor(int streak) {
    using enum Data_DailyStreak_Flames;
    std::string flame;
    int highest = -1;
    ForEachRow<Data_DailyStreak_Flames>([&](const ExcelRowData& row) {
        const int day = row[EligibleDay].Int32();
        if (day > streak || day < highest) return;
        highest = day;
        flame = row[Prefab].String();
    });
    return flame;
}

} // namespace game
