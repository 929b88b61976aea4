#pragma once

#include <string>
#include <vector>

namespace game {

// Which of the files that wait for the cloud go there next.
struct CloudBatch {
    std::vector<std::string> files;
    std::vector<std::string> outdated; // levels of events that are over: they needn't go at all
};
// First all that belongs to the player, then the camp, then what was achieved in levels, then the levels.
CloudBatch ChooseCloudBatch(const std::vector<std::string>& waiting);

} // namespace game
