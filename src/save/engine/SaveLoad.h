#pragma once

#include <string>

namespace game {

struct SaveData_DrawnObject;

class SaveLoad {
public:
    // The player finds the object when that level opens next.
    static void AddItemToSavedBringHomeRewards(SaveData_DrawnObject item, const std::string& levelID);
};

} // namespace game
