#pragma once

#include "save/records/features/SaveData_DragonHouse.h"

namespace game {

class DrawnObject;
struct DragonHouseConfig;

// The dragon house: a place of its own, which the player furnishes. What stands there makes its rooms cosy;
// the mood opens further rooms and brings gifts to the camp.
class DragonHouseManager {
public:
    static inline SaveData_DragonHouse SaveData;

    static void Init(); // once, after the game's tables
    // Null while there is no house: the feature is off, or its document has a fault.
    static const DragonHouseConfig* Config();
    static bool IsLoaded() { return Config() != nullptr; }

    static void LoadDefaultHouseLevel(); // the player goes there
    static void OnEntered();
    static void Update(); // each frame
    static void ReportDataProblem();
    static void ShowGenericErrorPopup();

    // --- Mood ---

    static int ActiveMoodPoints();  // of the house, also while the player is elsewhere
    static int MaximumMoodPoints(); // the highest ever
    static int GetRoomMoodPoints(int zone);

    // --- Settings ---

    static void SetMergeRequiresOverlap(bool required) { SaveData.MergeRequiresOverlap = required; }
    static bool MergeRequiresOverlap() { return SaveData.MergeRequiresOverlap; } // there, on like ones only
};

} // namespace game
