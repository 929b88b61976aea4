#pragma once

#include "save/records/features/SaveData_DragonHouse.h"

#include <optional>

namespace game {

class DrawnObject;

// The dragon house: a place of its own, which the player decorates for mood points.
class DragonHouseManager {
public:
    static inline std::optional<SaveData_DragonHouse> SaveData; // none until the player has one

    static bool IsLoaded() { return SaveData.has_value(); }
    static void SetMergeRequiresOverlap(bool required);
    static bool MergeRequiresOverlap(); // there objects merge only when they are dropped on like ones

    // An object was put on cells of the house, or taken from them.
    static void AddMoodPoints(const DrawnObject& object);
    static void ReduceMoodPoints(const DrawnObject& object);
};

} // namespace game
