/*
 * Keeps the beacon missions and how far the player has come in them. A mission owns its tasks and
 * works out from them whether it is completed, so no flag for that is saved and none can disagree
 * with the tasks. The record at the end holds missions and level progress in two separate maps
 * with the same kind of key, next to the claim counts and the days to which they belong.
 */
#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_BeaconLevelProgress {
    int MissionProgress = 0, Level = 0;
    // A progress of 0 is a real value, so the unknown one has to lie below it.
    int MissionProgressInLevel = -1; // old saves don't know it

    FIELDS_NAMED(SaveData_BeaconLevelProgress, (MissionProgress, "0"), (Level, "1"),
                 (MissionProgressInLevel, "5"))
};

struct SaveData_BeaconMissionTask {
    int Type = 0, Action = 0; // BeaconTaskType, GameActionTypeID
    std::string Target;
    int Amount = 0, Progress = 0;
    std::string Render; // the object in its picture

    // With an Amount of 3, a Progress of 3 or 5 is complete. An Amount of 0 is complete from the
    // start.
    bool IsComplete() const { return Progress >= Amount; }

    FIELDS_NAMED(SaveData_BeaconMissionTask, (Type, "0"), (Action, "1"), (Target, "2"), (Amount, "3"),
                 (Progress, "4"), (Render, "5"))
};

struct SaveData_BeaconMission {
    std::vector<SaveData_BeaconMissionTask> Tasks;
    bool All = false;  // else one task is enough
    int SkipPrice = 0; // gems
    std::string RewardPrefab;
    int RewardAmount = 0;
    std::string Id; // old saves don't know it

    // With tasks at 3 of 3 and 1 of 2, the mission is completed if All is false, but not if it is
    // true. Without tasks the result is the value of All: all_of is true for an empty list, any_of
    // is false.
    bool IsCompleted() const {
        return All ? std::ranges::all_of(Tasks, &SaveData_BeaconMissionTask::IsComplete)
                   : std::ranges::any_of(Tasks, &SaveData_BeaconMissionTask::IsComplete);
    }

    FIELDS_NAMED(SaveData_BeaconMission, (Tasks, "0"), (All, "1"), (SkipPrice, "2"), (RewardPrefab, "3"),
                 (RewardAmount, "4"), (Id, "5"))
};

struct SaveData_BeaconMissionProgress {
    static constexpr const char* FileID = "BeaconMission";

    // By FeatureBeaconType.
    engine::OrderedMap<int, SaveData_BeaconMission> Missions;
    engine::OrderedMap<int, SaveData_BeaconLevelProgress> Progress;

    int RewardCount = 0, RewardCountForSeasonBeacon = 0; // claimed on that day:
    // VGDate::Today(); older saves have a date like 20240601.
    int LastClaimDay = 0, LastClaimDayForSeasonBeacon = 0;
    int MissionCursor = -1; // which mission came last
    bool DidMigrateGrindingEventV4FromControl = false, DidMigrateGrindingEventV4FromV3 = false;
    engine::OrderedSet<std::string> SkippedCompletedSeasonMissions;
    std::int64_t LastTimeDiscardChosen = 0, LastTimeDiscardFollowedThrough = 0; // Unix seconds
    bool SkippingGrindingBeaconMission = false;

    // Keys don't follow the order of the members: RewardCountForSeasonBeacon is declared before
    // LastClaimDay but has "9" against its "3".
    FIELDS_NAMED(SaveData_BeaconMissionProgress, (Missions, "0"), (Progress, "1"), (RewardCount, "2"),
                 (LastClaimDay, "3"), (MissionCursor, "4"), (DidMigrateGrindingEventV4FromControl, "6"),
                 (DidMigrateGrindingEventV4FromV3, "7"), (SkippedCompletedSeasonMissions, "8"),
                 (RewardCountForSeasonBeacon, "9"), (LastClaimDayForSeasonBeacon, "10"),
                 (LastTimeDiscardChosen, "11"), (LastTimeDiscardFollowedThrough, "12"),
                 (SkippingGrindingBeaconMission, "13"))
};

} // namespace game
