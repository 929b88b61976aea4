#pragma once

namespace game {

enum class WorkCapacityVariant { VeryLow = 0, Low, Mid, High };
enum class SleepingTimeVariant { Low = 0, Mid, High };

// What dragons can do before they are tired, how long they sleep then, and what it costs to skip that, by the
// stars that were earned. The tiers come from their table; a tier holds below its threshold, the last one
// also above.
class SleepingTimeData {
public:
    static void LoadData();

    struct Mastery {
        int level = 0;                            // so many tiers are complete
        int progressInTier = 0, pointsInTier = 0; // 0 points: all are complete
    };
    static Mastery GetMasteryLevelDataFromStarCount(int starCount);
    static int GetMasteryLevel(int starCount) { return GetMasteryLevelDataFromStarCount(starCount).level; }

    // These throw std::out_of_range for a tier that doesn't exist. A variant that doesn't gives 0, and costs
    // as little as any.
    static int GetSleepingTimeAtStarCount(int starCount, SleepingTimeVariant variant);
    static int GetBaseWorkCapacityAtMasteryLevel(int masteryLevel, WorkCapacityVariant variant);
    static int GetBaseWorkCapacityAtStarCount(int starCount, WorkCapacityVariant variant);
    static int GetGemSkipCost(int starCount, WorkCapacityVariant variant);
};

} // namespace game
