#pragma once

#include "engine/base/Enum.h"
#include "features/daily_streak/DailyStreakConfig.h"
#include "save/records/features/SaveData_DailyStreak.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

ENUM(DailyStreakState, int, Disabled = 1, Locked, Cooldown, ReadyToCollect,
     Expired) // a day was missed: the player keeps the streak for gems, or begins the milestone anew

// A gift for each day on which the player comes. Days begin at his midnight. Whoever misses one in the middle
// of a milestone may lose what he has of it, never what he was given.
class DailyStreakManager {
public:
    using State = DailyStreakState;

    static inline SaveData_DailyStreak Saved;

    static bool IsFeatureEnabled();
    static State CurrentState();                      // now
    static std::int64_t GetSecondsRemainingInState(); // until the next gift, or until today's is gone
    static std::string GetSecondsRemainingDisplayString();

    // --- The calendar ---

    static const DailyStreakMilestoneGroup* GetActiveMilestoneGroup(); // or null
    static const DailyStreakMilestone* GetActiveMilestone();           // null: all are complete
    static std::vector<const DailyStreakDay*> DaysOf(const DailyStreakMilestone& milestone);
    static const DailyStreakDay* GetActiveDay(); // the next to be collected, or null
    static int GetDayIndexInMilestone();         // its place, from 0: the days that a missed one can cost
    static int GetDaysLeftInMilestone();         // it included
    static bool IsAchieved(const DailyStreakDay& day);
    static int CountAchieved(const DailyStreakMilestone& milestone);
    static bool IsCompleted(const DailyStreakMilestone& milestone);
    static std::string GetFlamePrefab();

    // --- What the player does ---

    static void OnEnterCamp();
    static bool TryShowOnArrival(); // today's gift, or the question after a missed day
    static bool TryCheckDPUnlock(); // opens it for good, when there is enough dragon power
    static void OnPlinthTapped();
    static void OnCalendarClosed(); // however it was closed, the player gets today's gift

    static int GetGemCostForDay(); // of keeping the streak
    static bool KeepStreak();      // false: the player can't pay
    static void ResetStreak();

    static void SendFunnelEvent(const char* step, bool isActive, bool isClaimed, int daysMissed);

private:
    static void ShowCalendar();
    static void ShowMissedDay();
    static bool CollectDayReward();
    static void OnMilestoneCompleted();
};

} // namespace game
