#pragma once

#include "config/experiments/OvrinAXOAdapter.h"
#include "save/records/SaveData_Experiment.h"

#include <set>

namespace game {

// The player's experiments as the server's answer gives them. "X.more" adds to "X": its variables replace
// those of the same name, or are merged into them where both are objects.
struct AssignedExperiments {
    Experiments experiments;
    std::vector<std::string> faults;
    std::set<std::string> unanswered; // by short ids: the service couldn't say

    explicit AssignedExperiments(std::vector<AXOAssignmentsData> answer);

private:
    void Add(const AXOAssignmentsData& assignment);
};

} // namespace game
