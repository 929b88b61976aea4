#pragma once

#include <string>

namespace game {

struct SaveData_DrawnObject;

class SaveLoad {
public:
    // The saves were replaced by others. Until the game goes on from those, nothing is written over them.
    static inline bool SAVE_DISABLED = false;

    // The player finds the object when that level opens next.
    static void AddItemToSavedBringHomeRewards(SaveData_DrawnObject item, const std::string& levelID);

    // For development: asks, and begins anew.
    static void DELETE_ALL_SAVES();
    static void DELETE_ALL_SAVES_CONFIRMED();
};

} // namespace game
