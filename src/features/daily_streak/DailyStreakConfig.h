#pragma once

#include <string>
#include <vector>

namespace game {

class MatchObjectDefinition;

// One day's gift.
struct DailyStreakDay {
    std::string Id;
    const MatchObjectDefinition* Reward = nullptr;
    int RewardAmount = 1;
    bool RewardIsUnique = false;      // it can't be had elsewhere
    bool ShowPedestalInModal = false; // it is something special
};

// Days in a row. The last one's gift stands for them all.
struct DailyStreakMilestone {
    std::string Id;
    std::vector<std::string> DayIds;
};

struct DailyStreakMilestoneGroup {
    std::string Id;
    std::vector<DailyStreakMilestone> Milestones;
    bool IsIntroGroup = false; // only for new players
};

// The tables of the daily streak. Each bucket has its own gifts for the same days: the more dragon power, the
// better.
class DailyStreakConfig {
public:
    static void Load();
    static bool IsLoaded();

    static std::string BucketFor(int dragonPower);
    static const DailyStreakDay* FindDay(const std::string& bucketId, const std::string& dayId); // or null

    static const DailyStreakMilestoneGroup* FindGroup(const std::string& id); // or null
    static const DailyStreakMilestoneGroup* GroupAfter(const std::string& id);

    static int GemCost(const std::string& table, int day); // of keeping a streak of so many days
    static std::string FlameFor(int streak);               // a template
};

} // namespace game
