#pragma once

#include "engine/base/Enum.h"
#include "save/records/features/SaveData_CloudIsle.h"

#include <cstdint>
#include <string>

namespace game {

class DrawnObject;

// GeneratingLocks stands only in saves of earlier versions; it counts as Inactive.
ENUM(CloudIsleState, int, Inactive = 0, GeneratingLocks, Active, Complete)

// An isle that comes to the camp every midnight with a chain of locks. Each wants a thing from the camp, and
// gives it back with a gift. When all are open, another isle can be had for gems.
class CloudIsleManager {
public:
    static inline SaveData_CloudIsle Saved;

    static bool IsFeatureEnabled();
    static bool IsBeaconUnlocked(); // for good, once the camp has had the dragon power for it
    static void MarkBeaconSeen();   // at the first tap; also plans when to remind the player

    static CloudIsleState State(); // Active or Complete: there are locks
    // The first that hasn't given its gift; null without one.
    static const SaveData_CloudIsleLock* ActiveLock();
    static bool IsOnLastLock();
    static std::int64_t GetTimeLeftForNextIsle(); // seconds

    static void Update(); // each frame: a new day brings a new isle

    static bool UnlockActiveLock(DrawnObject& turnedIn); // takes the object, if it is the right one
    static bool CollectRewards();

    static bool IsResetAvailable();
    static bool ResetForGems(); // false: it can't be paid, or nothing suits the player

    static void SendFunnelEvent(const std::string& type, const std::string& item = {});
};

} // namespace game
