#include "config/experiments/AssignedExperiments.h"

#include "config/VGExperimentState.h"
#include "engine/json/PlainText.h"

#include <algorithm>

using namespace engine;

namespace game {

static std::string ShortId(const std::string& fullId) {
    return fullId.substr(0, fullId.find('.'));
}

AssignedExperiments::AssignedExperiments(std::vector<AXOAssignmentsData> answer) {
    // So X comes before what adds to it.
    std::ranges::stable_sort(answer, {}, &AXOAssignmentsData::experiment);
    for (const AXOAssignmentsData& assignment : answer) {
        const auto& error = assignment.error;
        if (!error) {
            Add(assignment);
        } else if (error->code != "PLATFORM_NOT_FOUND") { // the player is left out
            faults.push_back("AXOManager assignment for " + assignment.experiment +
                             " failed with error: " + error->code + ": " + error->message);
            unanswered.insert(ShortId(assignment.experiment));
        }
    }
}

// Null for what is no JSON, or too deep.
static Json ReadVariable(const std::string& text) {
    try {
        return ParseJson(text);
    } catch (const JsonError&) {
        return {};
    }
}

static std::string MergeVariable(const std::string* before, const Json& value) {
    const std::string text = PlainText(value);
    if (!before) return text;
    Json merged = ReadVariable(*before);
    const Json added = ReadVariable(text);
    if (!merged.is_object() || !added.is_object()) return text;
    JSONMergeExtension::Merge(merged, added);
    return JsonText(merged);
}

void AssignedExperiments::Add(const AXOAssignmentsData& assignment) {
    const std::string& fullId = assignment.experiment;
    const std::string id = ShortId(fullId);
    const std::string variant = assignment.variant.value_or("");
    SaveData_Experiment& experiment = experiments[id];
    if (experiment.FullNameToVariant.Contains(fullId)) {
        faults.push_back("Loaded experiment " + fullId + " twice");
        return;
    }
    if (!experiment.Id.empty() && experiment.Variant != variant)
        faults.push_back("Variant mismatch when merging in experiment " + fullId + ":" + variant + " into " +
                         id + ":" + experiment.Variant);
    experiment.Id = id;
    experiment.Variant = variant;
    experiment.FullNameToVariant.Set(fullId, variant);
    if (!assignment.variables.is_object()) return;
    for (const auto& [name, value] : assignment.variables.items())
        experiment.Variables.Set(name, MergeVariable(experiment.Variables.Find(name), value));
}

} // namespace game
