#pragma once

#include <string>

namespace game {

class VGItemOverrides {
public:
    // What drops in place of an object kind while a live event's level is played.
    static std::string GetLootOverride(const std::string& id);
    // What merging a kind makes there in place of its recipe's default output.
    static std::string GetMergeOverride(const std::string& inputId, const std::string& defaultOutput);
};

} // namespace game
