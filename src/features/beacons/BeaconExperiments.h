#pragma once

#include "board/GameActionHandler.h"
#include "config/ExperimentData.h"
#include "engine/base/Math.h"
#include "features/beacons/FeatureBeaconType.h"
#include "framework/infra/VGJson.h"

#include <algorithm>
#include <string>
#include <vector>

namespace game {

// One level of a beacon, from 0. Players see it counted from 1.
struct FeatureBeaconLevelExperiment {
    int DpThreshold = 0;      // dragon power that leads to the next one
    int MissionThreshold = 0; // missions that lead there, those of the levels before included
    std::string RewardPrefab; // for reaching the next one
    int MaxRewardsPerDay = 3; // of missions; then each gives a small consolation
    FIELDS_NAMED(FeatureBeaconLevelExperiment, (DpThreshold, "dp_threshold"),
                 (MissionThreshold, "mission_threshold"), (RewardPrefab, "reward"),
                 (MaxRewardsPerDay, "max_rewards_per_dat"))
};

struct FeatureBeaconExperiment {
    std::string Prefab;
    engine::Vec3 InitialPosition, UnlockedPosition; // where it stands in the camp
    int DpThreshold = 0;                            // dragon power that opens it
    int VisibilityThreshold = 0;                    // and that brings it into the camp
    std::vector<FeatureBeaconLevelExperiment> Levels;
    int DefaultMigrationLevel = 0; // for players who knew it before it had levels
    bool MigrateIfControl = false, MigrateIfV3 = false;
    FIELDS_NAMED(FeatureBeaconExperiment, (Prefab, "prefab"), (InitialPosition, "initial_position"),
                 (UnlockedPosition, "unlocked_position"), (DpThreshold, "dp_threshold"),
                 (VisibilityThreshold, "visibility_threshold"), (Levels, "levels"),
                 (DefaultMigrationLevel, "default_migration_level"), (MigrateIfControl, "migrate_if_control"),
                 (MigrateIfV3, "migrate_if_v3"))

    FeatureBeaconType Type() const { return FeatureBeaconTypeFromPrefab(Prefab); }
    bool IsLastLevel(int level) const { return level >= int(Levels.size()); }
    // Beyond the last one it is that; null without levels.
    const FeatureBeaconLevelExperiment* LevelAt(int level) const;
    int MissionsNeededIn(int level) const;
};

ENUM(BeaconTaskType, int, Give = 0, Action)

struct BeaconMissionTask {
    BeaconTaskType Type = BeaconTaskType::Give;
    GameActionTypeID Action = GameActionTypeID::None;
    std::string Target; // a kind of objects or a category
    std::string Render; // the object in its picture
    int Amount = 0;
    FIELDS_NAMED(BeaconMissionTask, (Type, "type"), (Action, "action"), (Target, "target"),
                 (Render, "render"), (Amount, "amount"))
};

struct BeaconMission {
    std::string Id;
    std::vector<BeaconMissionTask> Tasks;
    bool All = false;  // else one task is enough
    int SkipPrice = 0; // gems
    std::string RewardPrefab;
    int RewardAmount = 0;
    std::string Level; // the beacon's levels at which it comes: "0,1"
    FIELDS_NAMED(BeaconMission, (Id, "id"), (Tasks, "tasks"), (All, "all"), (SkipPrice, "skip_price"),
                 (RewardPrefab, "reward_prefab"), (RewardAmount, "reward_amount"), (Level, "level"))

    // One with nothing to do would be done at once, again and again.
    bool IsWhole() const {
        return !Tasks.empty() &&
               std::ranges::all_of(Tasks, [](const BeaconMissionTask& task) { return task.Amount > 0; });
    }
};

struct BasicCampExperimentData {
    int ZazoDPThreshold = 10;
    int DailyChestDPThreshold = 25;
    ReadableEntries<FeatureBeaconExperiment> Beacons = DefaultBeacons();
    ReadableEntries<BeaconMission> BeaconMissions;
    bool ProgressOptionsEnabled = false;    // missions can be finished for gems, and discarded once a day
    bool EventPortalUXRevampEnabled = true; // else events have the older windows
    FIELDS_NAMED(BasicCampExperimentData, (ZazoDPThreshold, "zazo_dp_threshold"),
                 (DailyChestDPThreshold, "daily_chest_dp_threshold"), (Beacons, "beacons"),
                 (BeaconMissions, "beacon_missions"), (ProgressOptionsEnabled, "progress_options_enabled"),
                 (EventPortalUXRevampEnabled, "event_portal_ux_revamp_enabled"))

private:
    static ReadableEntries<FeatureBeaconExperiment> DefaultBeacons();
};
inline ExperimentData<BasicCampExperimentData> k_basicCampExperiment("hc_basic_camp");

struct RoyalPassBeaconExperimentData {
    ReadableEntries<FeatureBeaconExperiment> BeaconData;
    ReadableEntries<BeaconMission> BeaconMissions;
    FIELDS_NAMED(RoyalPassBeaconExperimentData, (BeaconData, "beacons"), (BeaconMissions, "beacon_missions"))
};
inline ExperimentData<RoyalPassBeaconExperimentData> k_royalPassBeaconExperiment("hc_royalpass_beacon");

} // namespace game
