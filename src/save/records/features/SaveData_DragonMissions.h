#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_DrawnObject;

struct SaveData_DragonMissionReward {
    std::string PrefabName;
    int Quantity = 0;
    int MasteryDropChance = 0; // percent

    FIELDS_NAMED(SaveData_DragonMissionReward, (PrefabName, "0"), (Quantity, "1"), (MasteryDropChance, "2"))
};

// How far the player has uncovered the rewards.
struct SaveData_DragonMissionRewardScreenProgress {
    std::vector<int> RevealedSlots;
    int NumRevealedPremiumRewards = 0;
    bool ShouldRevealGrandPrize = false;
    int RevealedMasteryPoints = 0;

    FIELDS_NAMED(SaveData_DragonMissionRewardScreenProgress, (RevealedSlots, "0"),
                 (NumRevealedPremiumRewards, "1"), (ShouldRevealGrandPrize, "2"),
                 (RevealedMasteryPoints, "3"))
};

// A mission on which dragons are away, or from which they have come back.
struct SaveData_DragonMissionInstance {
    std::string MissionId, InstanceId;
    std::int64_t StartTimeSeconds = 0;        // Unix seconds
    std::string MasteryLevelConfig;           // at the start
    std::vector<std::string> AssignedDragons; // guids
    std::vector<std::string> HiredDragons;    // kinds
    std::vector<std::string> BoostersUsed;
    std::vector<SaveData_DragonMissionReward> FreeRewards, PremiumRewards, GrindableRewards;
    bool DidSupercharge = false;
    float PremiumChestChance = 0; // percent
    SaveData_DragonMissionRewardScreenProgress InProgressRewardScreen;

    FIELDS_NAMED(SaveData_DragonMissionInstance, (MissionId, "0"), (InstanceId, "1"), (StartTimeSeconds, "2"),
                 (MasteryLevelConfig, "3"), (AssignedDragons, "4"), (HiredDragons, "5"), (BoostersUsed, "6"),
                 (FreeRewards, "7"), (PremiumRewards, "8"), (GrindableRewards, "9"), (DidSupercharge, "10"),
                 (PremiumChestChance, "11"), (InProgressRewardScreen, "12"))

    // Null for one that isn't on this mission or isn't owned any more.
    const SaveData_DrawnObject* GetDragonSaveDataByGUID(const std::string& guid) const;
};

// What the player has achieved in a mission, over all runs.
struct SaveData_DragonMissionProgression {
    std::string MissionId;
    int MasteryScore = 0, EarnedMasteryBadges = 0;
    bool DidGrantFinalMasteryReward = false;
    bool HasSeenSupercharge = false;
    int MasteryRollAttempts = 0; // since the last point
    bool HasPlayedMasteryAchievedAnimation = false;

    FIELDS_NAMED(SaveData_DragonMissionProgression, (MissionId, "0"), (MasteryScore, "1"),
                 (EarnedMasteryBadges, "2"), (DidGrantFinalMasteryReward, "3"), (HasSeenSupercharge, "4"),
                 (MasteryRollAttempts, "5"), (HasPlayedMasteryAchievedAnimation, "6"))
};

struct SaveData_DragonMissionBoosters {
    std::string BoosterId;
    int InventoryCount = 0;

    FIELDS_NAMED(SaveData_DragonMissionBoosters, (BoosterId, "0"), (InventoryCount, "1"))
};

// How far the missions have been explained to the player.
struct SaveData_DragonMissionFTUE {
    ENUM_IN_CLASS(DragonMissionFTUEState, int, Locked = 0, TapBeacon, MissionPrep, SkipMissionTimer,
                  OpenRewardsScreen, MasteryPointFound, CompleteMission, SelectWorld, SelectMission,
                  FTUEComplete)

    DragonMissionFTUEState FTUEState = DragonMissionFTUEState::Locked;

    FIELDS_NAMED(SaveData_DragonMissionFTUE, (FTUEState, "0"))
};

struct SaveData_DragonMissions {
    static constexpr const char* FileID = "DragonMissions";

    std::vector<SaveData_DragonMissionInstance> ActiveMissions; // in the order of their start
    engine::OrderedMap<std::string, SaveData_DragonMissionProgression> MissionProgression;
    engine::OrderedMap<std::string, SaveData_DragonMissionBoosters> BoosterInventory;
    std::vector<std::string> UnlockedWorlds, WorldsSeenUnlock;
    bool DidUnlockDP = false;
    int NumBadges = 0;
    SaveData_DragonMissionFTUE FTUEState;
    std::int64_t LastMissionStartTime = 0; // Unix seconds
    bool DidReceiveBoosterGrant = false;

    FIELDS_NAMED(SaveData_DragonMissions, (ActiveMissions, "0"), (MissionProgression, "1"),
                 (BoosterInventory, "2"), (UnlockedWorlds, "3"), (WorldsSeenUnlock, "4"), (DidUnlockDP, "5"),
                 (NumBadges, "6"), (FTUEState, "7"), (LastMissionStartTime, "8"),
                 (DidReceiveBoosterGrant, "9"))
};

} // namespace game
