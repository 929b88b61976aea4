#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/News.h"

#include <string>

namespace game {

class MatchObjectDefinition;

ENUM(VictoryChestState, int, Empty = 0, Locked, Unlocking, Ready)

// Three places for chests that were won in levels. Each needs its time to open, one after the other; gems
// open one at once, and a video takes off some of its time.
class VictoryChestManager {
public:
    static constexpr int SlotCount = 3;
    static inline engine::News<> UpdatedChests{"a victory chest has changed"};

    static VictoryChestState GetState(int slot);
    static const MatchObjectDefinition* GetKind(int slot); // null: empty
    static engine::TimeSpan GetTimeLeft(int slot);         // to open; all of it before it has begun
    static float GetFractionOfTimePassed(int slot);
    static std::string FormatTimeSpanWithUnits(engine::TimeSpan span); // "2h 5m 30s": it can be seen to run
    static int GetChestCurrentlyUnlocking();                           // its slot, or -1
    static int CountOf(VictoryChestState state);

    static int GetCurrentTierIndex(); // 0 to 2, by the land that the camp has healed
    static int NumberOfOccupiedSlots() { return SlotCount - CountOf(VictoryChestState::Empty); }
    static bool IsThereFreeSpace() { return NumberOfOccupiedSlots() < SlotCount; }
    static void AddNewChestToInventory(const MatchObjectDefinition& kind); // the caller saves

    // Each stores at once what it did. False: it can't be done now.
    static bool CanStartUnlocking() { return CountOf(VictoryChestState::Unlocking) == 0; }
    static bool StartUnlocking(int slot);
    static bool CollectChest(int slot); // a ready one
    static bool BuyChest(int slot);     // any other. False: the player can't pay

    static engine::TimeSpan GetTimeSavedByVideo(int slot); // 0: there is none now
    static void WatchVideo(int slot);

    static void Update(); // each frame: it notices when one is ready
};

} // namespace game
