/*
 * Picks the player's event document out of his experiments and stores the id of the chosen one, so
 * that the next search prefers it. A change of that id, also to none, is what sends the analytics
 * event; searches with the same result send none. Until experiments have arrived the search ends
 * before anything is noted, and the stored id stays.
 */
#include "features/events/EventExperiment.h"

#include "config/AXOManager.h"
#include "config/experiments/NoteAssignments.h"
#include "features/events/EventAnalytics.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

static constexpr const char* k_eventExperiment = "axo_event_experiment"; // in which he was last

static void NoteExperiment(const SaveData_Experiment* found, bool isIncomplete) {
    const std::string before = VGServices::GetDB()->GetString(k_eventExperiment),
                      now = found ? found->Id : "";
    constexpr const char* k_missingData = "MISSING_DATA";
    if (!found && isIncomplete)
        ErrorReporting::RecordException("AxoEventException", k_missingData, {{"axo_error", k_missingData}});
    if (found) NoteAssignment("event", found->Variant);
    if (now == before) return;
    VGServices::GetDB()->SetString(k_eventExperiment, now, true);
    EventAnalytics::SendExperiment(found ? "entered" : isIncomplete ? "load_failed" : "no_data", found);
}

std::optional<std::string> FindEventDocument() {
    if (AXOManager::All().IsEmpty()) return std::nullopt; // nobody has answered yet
    const std::string mine = VGServices::GetDB()->GetString(k_eventExperiment);
    const SaveData_Experiment* found = nullptr;
    bool isIncomplete = false;
    // The first experiment with data is taken, and the one he was in replaces it when it turns up:
    // with B stored, A, B, C gives A, then B, and C changes nothing.
    for (const auto& [id, experiment] : AXOManager::All()) {
        const std::string& variant = experiment.Variant;
        if (id.find("hc_event") == std::string::npos || variant == "holdout" || variant == "control")
            continue;
        // A variant without data counts as incomplete; an experiment without even a variant
        // doesn't.
        if (experiment.GetStringOrDefault("data").empty())
            isIncomplete |= !variant.empty();
        else if (!found || id == mine)
            found = &experiment;
    }
    NoteExperiment(found, isIncomplete);
    return found || isIncomplete ? std::optional(found ? found->GetStringOrDefault("data") : "")
                                 : std::nullopt;
}

} // namespace game
