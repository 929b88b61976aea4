#pragma once

#include <string>

namespace game {

class DrawnObject;

class SaveLoad {
public:
    // The player finds it, in a bubble, when that level opens next.
    static void AddItemToSavedBringHomeRewards(const DrawnObject& item, const std::string& levelID);
};

} // namespace game
