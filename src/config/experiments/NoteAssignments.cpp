#include "config/experiments/NoteAssignments.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HalcyraAppConfig.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Assignment.h"

namespace game {

static void SendAssignmentEvent(const std::string& id, const std::string& variant,
                                const std::string& previous, const std::string& source) {
    VGAnalyticsHelper::EventFields fields{{"type", variant.empty() ? "no_data_holdout" : "entered"},
                                          {"axo_event_experiment", id}};
    if (!variant.empty()) fields.Set("axo_event_variant", variant);
    if (!previous.empty()) fields.Set("axo_event_prev_variant", previous);
    fields.Set("axo_source", source);
    VGAnalyticsHelper::SendPlainEvent("axo_users", fields);
}

static SaveData_Assignment NotedAssignments() {
    const auto saved = VGSaveLoad::Load<SaveData_Assignment>();
    return saved ? *saved : SaveData_Assignment();
}

void NoteAssignments(const engine::OrderedMap<std::string, std::string>& variants,
                     const std::string& source) {
    SaveData_Assignment assignments = NotedAssignments();
    bool isChanged = false;
    for (const auto& [id, variant] : variants) {
        const bool isOffer = id.find("offer") != std::string::npos;
        if (variant.empty() && (isOffer || HalcyraAppConfig::Settings.DisableHoldoutReporting)) continue;
        const std::string previous = assignments.data.GetOr(id, "");
        SendAssignmentEvent(id, variant, previous, source);
        if (variant.empty() || variant == previous) continue;
        assignments.SetEntry(id, variant);
        isChanged = true;
    }
    if (isChanged) VGSaveLoad::Save(assignments);
}

void NoteAssignment(const std::string& id, const std::string& variant) {
    SaveData_Assignment assignments = NotedAssignments();
    if (assignments.data.GetOr(id, "") == variant) return;
    assignments.SetEntry(id, variant);
    VGSaveLoad::Save(assignments);
}

void TellNotedAssignments(engine::Json& attributes) {
    for (const auto& [id, variant] : NotedAssignments().data)
        if (!variant.empty()) attributes["request.custom.assignments." + id] = variant;
}

} // namespace game
