#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct SaveData_DrawnObject;

struct SaveData_CloudIsleLock {
    std::string InstanceId;
    bool Unlocked = false, Rewarded = false;
    std::string LockItem; // what opens it
    bool IsFtue = false;  // of the chain with which the isle is explained
    std::vector<std::string> RewardItems;

    FIELDS_NAMED(SaveData_CloudIsleLock, (InstanceId, "0"), (Unlocked, "1"), (Rewarded, "2"), (LockItem, "3"),
                 (IsFtue, "4"), (RewardItems, "5"))

    std::vector<SaveData_DrawnObject> GetRewardsList() const; // new objects
};

// When to remind the player of the isle.
struct SaveData_CloudIsleSurfacing {
    std::int64_t TriggerTime = 0;
    bool Seen = false;

    FIELDS_NAMED(SaveData_CloudIsleSurfacing, (TriggerTime, "0"), (Seen, "1"))
};

struct SaveData_CloudIsle {
    static constexpr const char* FileID = "CloudIsle";

    int State = 0; // CloudIsleState; 0 is inactive
    std::int64_t ResetTimeInSeconds = 0;
    bool GeneratedFtueLocks = false;
    std::vector<SaveData_CloudIsleLock> Locks; // the chain
    std::vector<std::string> PreviousLocks;    // their items
    bool BeaconUnlocked = false;
    int DayResetCount = 0; // paid ones
    bool HasSeenBeacon = false;
    std::string BucketId;
    std::vector<std::string> SeenPrerequisiteItems;
    std::vector<SaveData_CloudIsleSurfacing> SurfacingModalTriggerTimes;

    FIELDS_NAMED(SaveData_CloudIsle, (State, "0"), (ResetTimeInSeconds, "1"), (GeneratedFtueLocks, "2"),
                 (Locks, "3"), (PreviousLocks, "4"), (BeaconUnlocked, "5"), (DayResetCount, "6"),
                 (HasSeenBeacon, "7"), (BucketId, "8"), (SeenPrerequisiteItems, "9"),
                 (SurfacingModalTriggerTimes, "10"))
};

} // namespace game
