#pragma once

#include <string>

namespace game {

class VGItemOverrides {
public:
    // What drops in place of an object kind while a live event's level is played.
    static std::string GetLootOverride(const std::string& id);
};

} // namespace game
