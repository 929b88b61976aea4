/*
 * Keeps the state of the daily streak: the days with their marks, several counters, what the
 * player has been shown, and the settings that apply to this player. GetDayState hands out a day
 * inside the list, so a change through its pointer changes the record itself.
 */
#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_DailyStreak_Day {
    std::string DayID;
    bool IsAchieved = false;

    FIELDS_NAMED(SaveData_DailyStreak_Day, (DayID, "0"), (IsAchieved, "1"))
};

// The settings of the streak for this player.
struct SaveData_DailyStreakExperimentData {
    bool Active = false;
    int FeatureUnlockDP = 0; // dragon power
    std::string IntroGroupId, GemCostConfig;

    // The keys have gaps, from "0" to "2" and from "3" to "7", so a member's key can't be told
    // from its position.
    FIELDS_NAMED(SaveData_DailyStreakExperimentData, (Active, "0"), (FeatureUnlockDP, "2"),
                 (IntroGroupId, "3"), (GemCostConfig, "7"))
};

// Rewards for coming back every day.
struct SaveData_DailyStreak {
    bool IsUnlockedDP = false;
    // The start value of -1 keeps a player without a reward apart from a real time, as 0 is a
    // valid Unix time.
    std::int64_t LastLoginTime = -1; // Unix seconds of the last reward
    std::vector<SaveData_DailyStreak_Day> DayStates;
    std::string ActiveGroupId;
    int GlobalStreak = 0;
    std::string LastAchievedDayId;
    // These defaults differ from those of the type: here FeatureUnlockDP starts at 10, in a bare
    // SaveData_DailyStreakExperimentData at 0. Members not named here keep the defaults of the
    // type, so Active is false.
    SaveData_DailyStreakExperimentData ExperimentData{.FeatureUnlockDP = 10,
                                                      .IntroGroupId = "Group_Intro_Conservative"};
    int MaxAchievedStreak = 0;
    bool FirstSessionChecked = false, HasSeenUnlockMoment = false, HasSeenModal = false;
    int ProgressionStreak = 0; // days in the group
    std::string ActiveBucketId;
    bool HasSeenNewMilestone = false;
    std::string ActiveFlamePrefab;
    int TotalProgressionStreak = 0, TotalDaysMissed = 0;

    FIELDS_NAMED(SaveData_DailyStreak, (IsUnlockedDP, "0"), (LastLoginTime, "1"), (DayStates, "2"),
                 (ActiveGroupId, "3"), (GlobalStreak, "4"), (LastAchievedDayId, "5"), (ExperimentData, "6"),
                 (MaxAchievedStreak, "7"), (FirstSessionChecked, "8"), (HasSeenUnlockMoment, "9"),
                 (ProgressionStreak, "10"), (HasSeenModal, "11"), (ActiveBucketId, "12"),
                 (HasSeenNewMilestone, "13"), (ActiveFlamePrefab, "14"), (TotalProgressionStreak, "15"),
                 (TotalDaysMissed, "16"))

    SaveData_DailyStreak_Day* GetDayState(const std::string& dayId); // or null
};

} // namespace game
