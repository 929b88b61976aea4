#include "config/experiments/NoteAssignments.h"

#include "analytics/VGAnalyticsHelper.h"
#include "game/HalcyraAppConfig.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Assignment.h"

namespace game {

static void SendAssignmentEvent(const std::string& id, const std::string& variant, const std::string& previous,
                                const std::string& source) {
    VGAnalyticsHelper::EventFields fields{{"type", variant.empty() ? "no_data_holdout" : "entered"},
                                          {"axo_event_experiment", id}};
    if (!variant.empty()) fields.Set("axo_event_variant", variant);
    if (!previous.empty()) fields.Set("axo_event_prev_variant", previous);
    fields.Set("axo_source", source);
    VGAnalyticsHelper::SendEvent("axo_users", fields);
}

void NoteAssignments(const engine::OrderedMap<std::string, std::string>& variants, const std::string& source) {
    const auto saved = VGSaveLoad::Load<SaveData_Assignment>();
    SaveData_Assignment assignments = saved ? *saved : SaveData_Assignment();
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

} // namespace game
