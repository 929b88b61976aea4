#pragma once

#include "config/experiments/OvrinAXOAdapter.h"
#include "save/records/SaveData_ExperimentState.h"

namespace game {

// The player's experiments as the server's answer gives them. "X.more" adds to "X": its variables replace
// those of the same name, or are merged into them where both are objects.
struct AssignedExperiments {
    engine::OrderedMap<std::string, SaveData_Experiment> experiments; // by short ids
    std::vector<std::string> faults;

    explicit AssignedExperiments(std::vector<AXOAssignmentsData> answer);

private:
    void Add(const AXOAssignmentsData& assignment);
};

} // namespace game
