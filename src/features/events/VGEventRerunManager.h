#pragma once

#include <string>

namespace game {

// An old event comes back in a level of its own id, with the map and the goals of the old one.
class VGEventRerunManager {
public:
    static void Add(const std::string& baseLevelId, const std::string& levelId);
    // At the start, before the server was asked: the player may have been in one.
    static void LoadRerunEventData();
};

} // namespace game
