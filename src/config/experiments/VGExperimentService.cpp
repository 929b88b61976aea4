#include "config/experiments/VGExperimentService.h"

#include "config/HalcyraAppConfig.h"
#include "config/experiments/NoteAssignments.h"
#include "config/experiments/PlayerAttributes.h"
#include "framework/logging/ErrorReporting.h"

#include <fmt/ranges.h>

using namespace engine;

namespace game {

Promise<Json> VGExperimentService::GetRawData(const std::string& experimentId, bool instant) {
    const Promise<Json> answer = m_waiting[experimentId]; // the same for all who ask for it
    Routines::Stop(m_delay);
    if (!m_isGameLoaded && instant)
        ErrorReporting::RecordException("Experiment service not ready",
                                        "Instant resolve request while the game not loaded");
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

static void ReportFault(const std::string& code, const std::vector<std::string>& experiments) {
    ErrorReporting::RecordException(
        "ExperimentService Exception", code,
        {{"axo_error", code}, {"experiments", fmt::format("{}", fmt::join(experiments, ","))}});
}

// None when nobody answers.
Task<AXOAssignments> VGExperimentService::AskServer(std::vector<std::string> experiments) {
    const AXOAssignments nothing = std::make_shared<std::vector<AXOAssignmentsData>>();
    const std::string kvd = co_await m_kvd->GetKVD();
    if (kvd.empty()) {
        ReportFault("kvd retrieval failed", experiments);
        co_return nothing;
    }
    AXOGetAssignmentsRequest request{
        .attributes = PlayerAttributes::Tell(Json()), .assignments = experiments, .source = "old_adapter"};
    TellNotedAssignments(request.attributes);
    std::string fault;
    try {
        co_return co_await m_adapter.GetAssignments(kvd, request);
    } catch (const std::exception& error) {
        fault = error.what();
    }
    if (fault.find("Timeout") == std::string::npos) ReportFault(fault, experiments);
    ErrorReporting::LogErrorToAnalytics("Error while retrieving AXO data",
                                        fault + fmt::format("{}", fmt::join(experiments, ";")),
                                        "ExperimentService");
    co_return nothing;
}

Task<> VGExperimentService::Ask(Requests batch) {
    std::vector<std::string> experiments;
    for (const auto& [id, answer] : batch) experiments.push_back(id);
    const AXOAssignments assignments = co_await AskServer(std::move(experiments));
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
