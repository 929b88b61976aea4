#include "config/experiments/VGExperimentService.h"

#include "config/experiments/NoteAssignments.h"
#include "framework/logging/ErrorReporting.h"
#include "game/HalcyraAppConfig.h"

using namespace engine;

namespace game {

Promise<Json> VGExperimentService::GetRawData(const std::string& experimentId, bool instant) {
    const Promise<Json> answer = m_waiting[experimentId]; // the same for all who ask for it
    Routines::Stop(m_delay);
    if (m_isGameLoaded && instant)
        Resolve();
    else if (m_isGameLoaded)
        m_delay = Routines::StartPersistent(ResolveWithDelay());
    return answer;
}

void VGExperimentService::OnGameLoaded() {
    m_isGameLoaded = true;
    Resolve();
}

Routine VGExperimentService::ResolveWithDelay() {
    co_await RealSeconds{5};
    Resolve();
}

void VGExperimentService::Resolve() {
    if (!m_waiting.IsEmpty()) Ask(std::exchange(m_waiting, {})).Forget();
}

Task<> VGExperimentService::Ask(Requests batch) {
    AXOAssignments assignments = std::make_shared<std::vector<AXOAssignmentsData>>();
    std::string fault;
    try {
        const std::string kvd = co_await m_kvd->GetKVD();
        if (kvd.empty()) throw Error("kvd retrieval failed");
        AXOGetAssignmentsRequest request;
        for (const auto& [id, answer] : batch) request.assignments.push_back(id);
        request.source = "old_adapter";
        assignments = co_await m_adapter.GetAssignments(kvd, request);
    } catch (const std::exception& error) {
        fault = error.what();
    }
    if (!fault.empty())
        ErrorReporting::LogErrorToAnalytics("Error while retrieving AXO data", fault, "ExperimentService");
    OrderedMap<std::string, std::string> variants;
    for (const AXOAssignmentsData& one : *assignments)
        if (!one.error && batch.Contains(one.experiment))
            variants.Set(one.experiment, one.variant.value_or(""));
    const bool tellsFirst = HalcyraAppConfig::Settings.SendAxoUserEventImmediate;
    if (tellsFirst) NoteAssignments(variants, "old_service");
    for (const AXOAssignmentsData& one : *assignments)
        if (variants.Contains(one.experiment)) batch[one.experiment].Resolve(one.variables);
    if (!tellsFirst) NoteAssignments(variants, "old_service");
    for (auto& [id, answer] : batch) answer.Resolve(Json()); // those that nothing was said about
}

void VGExperimentService::Destroy() {
    Routines::Stop(m_delay);
    for (auto& [id, answer] : std::exchange(m_waiting, {})) answer.Resolve(Json());
}

} // namespace game
