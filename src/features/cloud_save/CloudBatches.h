#pragma once

#include <string>
#include <vector>

namespace game {

// Which of the files that wait for the cloud go there next.
struct CloudBatch {
    std::vector<std::string> files;
    std::vector<std::string> outdated; // levels of events that are over: they needn't go at all
};
// What was saved in one step goes up in one: a copy must not know a purchase without its price. Only when the
// settings allow fewer levels at once do some of them follow later. The most important come first.
CloudBatch ChooseCloudBatch(const std::vector<std::string>& waiting);

} // namespace game
