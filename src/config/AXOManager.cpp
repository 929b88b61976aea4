#include "config/AXOManager.h"

#include "config/VGExperimentState.h"
#include "config/experiments/AssignedExperiments.h"
#include "config/experiments/IKVDService.h"
#include "config/experiments/NoteAssignments.h"
#include "config/experiments/PlayerAttributes.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/object/Background.h"
#include "engine/object/Task.h"
#include "framework/services/ServiceLocator.h"
#include "game/HalcyraAppConfig.h"
#include "game/SystemEventManager.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSaveLoad.h"

using namespace engine;

namespace game {
namespace {

// Asked for by name, for not all of them are for everybody.
const std::vector<std::string> k_explicitExperiments{"hc_settings",
                                                     "hc_dens",
                                                     "royal_egg_bank",
                                                     "hc_blank_experiment_test",
                                                     "hc_cloud_save_versioning",
                                                     "hc_notification_config"};

struct AxoManagerState {
    bool isReady = false;
    SaveData_ExperimentState experiments;
    std::string kvd;
    int failedAttempts = 0;
    DateTime waitsSince;
    double secondsToWait = 0;
    std::optional<Promise<bool>> fetch; // the last one
} s_axo;

bool IsFetching() {
    return s_axo.fetch && !s_axo.fetch->IsSettled();
}

// Longer after every failure.
void SetCooldown() {
    constexpr int kMostSeconds = 900;
    const int cooldown = std::min(HalcyraAppConfig::Settings.AXORequestCooldown, kMostSeconds);
    s_axo.secondsToWait = double(cooldown) * std::max(1, s_axo.failedAttempts);
    s_axo.waitsSince = Clock::UtcNow();
}

std::unique_ptr<SaveData_ExperimentState> LoadExperimentState() {
    auto saved = VGSaveLoad::Load<SaveData_ExperimentState>();
    return saved ? std::move(saved) : std::make_unique<SaveData_ExperimentState>();
}

Json VariablesOf(const OrderedMap<std::string, SaveData_Experiment>& experiments) {
    Json all = Json::object();
    for (const auto& [id, experiment] : experiments) all[id] = ToJson(experiment.Variables);
    return all;
}

Promise<std::string> AskForKvd() {
    if (!s_axo.experiments.KVD.empty()) return Promise<std::string>::Resolved(s_axo.experiments.KVD);
    ServiceLocator& services = ServiceLocator::Instance();
    return services.HasService<IKVDService>() ? services.GetService<IKVDService>().GetKVD()
                                              : Promise<std::string>::Resolved("");
}

Promise<std::vector<AXOAssignmentsData>> AskForAssignments(const Json& attributes) {
    static OvrinAXOAdapter s_adapter;
    AXOGetAssignmentsRequest request;
    request.attributes = attributes;
    request.assignments = k_explicitExperiments;
    request.includeGamewideExperiments = true;
    request.source = "axo_manager";
    return s_adapter.GetAssignments(s_axo.kvd, request);
}

// What the server's answer comes to.
struct FetchedExperiments {
    AssignedExperiments assigned;
    Json variables;
};

Promise<FetchedExperiments> ReadBesideTheGame(std::vector<AXOAssignmentsData> answer) {
    return InBackground([answer = std::move(answer)]() mutable {
        FetchedExperiments read{AssignedExperiments(std::move(answer)), {}};
        read.variables = VariablesOf(read.assigned.experiments);
        return read;
    });
}

Task<> Fetch() {
    s_axo.kvd = co_await AskForKvd();
    if (s_axo.kvd.empty()) throw Error("There is no player id");
    const Json attributes = PlayerAttributes::Tell(Json::parse(s_axo.experiments.Attributes, nullptr, false));
    Json told = attributes;
    for (const auto& [shortId, experiment] : s_axo.experiments.Experiments)
        for (const auto& [id, variant] : experiment.FullNameToVariant)
            told["request.custom.assignments." + id] = variant;

    const Promise<std::vector<AXOAssignmentsData>> answer = AskForAssignments(told);
    FetchedExperiments fetched = co_await ReadBesideTheGame(co_await answer);
    for (const std::string& fault : fetched.assigned.faults) Log::Error(fault);

    s_axo.experiments = {};
    s_axo.experiments.KVD = s_axo.kvd;
    s_axo.experiments.HasMigrated = true;
    s_axo.experiments.Attributes = JsonText(attributes);
    s_axo.experiments.Experiments = std::move(fetched.assigned.experiments);
    co_await VGExperimentState::SetDataInBackground(std::move(fetched.variables), ExperimentSource::AXO);
    OrderedMap<std::string, std::string> variants;
    for (const auto& [shortId, experiment] : s_axo.experiments.Experiments)
        for (const auto& [id, variant] : experiment.FullNameToVariant) variants.Set(id, variant);
    NoteAssignments(variants, "axo_manager");
    VGSaveLoad::Save(s_axo.experiments);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::AxoUpdated);
}

Task<bool> FetchAndWait() {
    bool isDone = false;
    try {
        co_await Fetch();
        s_axo.failedAttempts = 0;
        isDone = true;
    } catch (const std::exception& error) {
        Log::Warning(std::string("Fetch Assignments Result has Error: ") + error.what());
        ++s_axo.failedAttempts;
    }
    SetCooldown();
    co_return isDone;
}

} // namespace

void AXOManager::Init() {
    if (s_axo.isReady) return;
    s_axo.experiments = *LoadExperimentState();
    VGExperimentState::RetrievePersistedData();
    VGExperimentState::SetData(VariablesOf(s_axo.experiments.Experiments), ExperimentSource::AXO);
    s_axo.isReady = true;
    FetchAssignments();
}

void AXOManager::Update() {
    if (!s_axo.isReady || IsFetching() || HalcyraAppConfig::Settings.AXORequestCooldown <= 0) return;
    // Either way, for the clock may have been set back.
    if (std::abs((Clock::UtcNow() - s_axo.waitsSince).TotalSeconds()) >= s_axo.secondsToWait)
        FetchAssignments();
}

Promise<bool> AXOManager::FetchAssignments() {
    if (platform::LocalServer::AddressOf("OVRIN", "").empty()) {
        SetCooldown();
        return Promise<bool>::Resolved(false);
    }
    if (!IsFetching()) s_axo.fetch = FetchAndWait();
    return *s_axo.fetch;
}

Promise<bool> AXOManager::ReFetchAssignments() {
    return FetchAssignments();
}

Promise<bool> AXOManager::ReloadFromCloudSave() {
    s_axo.experiments = *LoadExperimentState();
    return FetchAssignments();
}

bool AXOManager::IsAXOReady() {
    return s_axo.isReady;
}
std::string AXOManager::KVD() {
    return s_axo.kvd;
}

const SaveData_Experiment* AXOManager::GetExperiment(const std::string& experimentId) {
    return s_axo.experiments.GetExperiment(experimentId);
}
bool AXOManager::IsActive(const std::string& experimentId) {
    return GetBoolOrDefault(experimentId, "active", false);
}

template <class T>
static T ReadVariable(const std::string& id, const std::string& name, const T& fallback,
                      T (SaveData_Experiment::*read)(const std::string&, T) const) {
    const SaveData_Experiment* experiment = AXOManager::GetExperiment(id);
    return experiment ? (experiment->*read)(name, fallback) : fallback;
}
int AXOManager::GetIntOrDefault(const std::string& id, const std::string& name, int fallback) {
    return ReadVariable(id, name, fallback, &SaveData_Experiment::GetIntOrDefault);
}
float AXOManager::GetFloatOrDefault(const std::string& id, const std::string& name, float fallback) {
    return ReadVariable(id, name, fallback, &SaveData_Experiment::GetFloatOrDefault);
}
bool AXOManager::GetBoolOrDefault(const std::string& id, const std::string& name, bool fallback) {
    return ReadVariable(id, name, fallback, &SaveData_Experiment::GetBoolOrDefault);
}
std::string AXOManager::GetStringOrDefault(const std::string& id, const std::string& name,
                                           const std::string& fallback) {
    const SaveData_Experiment* experiment = GetExperiment(id);
    return experiment ? experiment->GetStringOrDefault(name, fallback) : fallback;
}

} // namespace game
