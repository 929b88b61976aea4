/*
 * Asks the server which experiments the player is part of, keeps the answers in a file and serves
 * them to the game out of s_axo. Init brings back the kept answers and asks for the first time;
 * Update asks again when the cooldown is over. A question runs through Fetch: player id,
 * attributes, answer, then merging and writing in the background, and at last publishing. The
 * background works on captured copies and constant snapshots, never on s_axo. Since the player can
 * change during any wait, Fetch checks after each one that he is still the same.
 */
#include "config/AXOManager.h"

#include "config/ExperimentData.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGExperimentState.h"
#include "config/experiments/AssignedExperiments.h"
#include "config/experiments/IKVDService.h"
#include "config/experiments/NoteAssignments.h"
#include "config/experiments/PlayerAttributes.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Log.h"
#include "engine/json/PlainText.h"
#include "engine/object/Background.h"
#include "engine/object/Task.h"
#include "engine/store/Files.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_ExperimentState.h"

#include <algorithm>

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

// What the server said last. It can be large: it has a file of its own, and is read and written beside the
// game.
struct KnownExperiments {
    Experiments byId;
    std::shared_ptr<const Json> variables = {}; // of all, for VGExperimentState
    // Gathered and not logged at once, because the record may be built in the background; Note
    // logs them when it takes the record over.
    std::vector<std::string> faults = {};
};
using Known = std::shared_ptr<const KnownExperiments>;

struct AxoManagerState {
    bool isReady = false;
    SaveData_ExperimentState saved;
    // Never null: it starts as an empty record, and later ones replace it whole, so readers need
    // no check.
    Known known = std::make_shared<KnownExperiments>();
    std::string kvd;
    int player = 0;  // counts those whom a copy from the cloud has brought
    int knownOf = 0; // whose answers `known` holds: the game goes on with them until the next one has his
    int failedAttempts = 0;
    DateTime waitsSince;
    double secondsToWait = 0;
    bool awaitsServer = false;          // nobody answered, not even with the time: a start without a network
    std::optional<Promise<bool>> fetch; // the last one
} s_axo;

// False before the first question and also after ReloadFromCloudSave has dropped the last one,
// even if that is still under way.
bool IsFetching() {
    return s_axo.fetch && !s_axo.fetch->IsSettled();
}

// Longer after every failure.
void SetCooldown() {
    constexpr int k_mostSeconds = 900;
    const int cooldown = std::min(HalcyraAppConfig::Settings.AXORequestCooldown, k_mostSeconds);
    // The limit is for the single step, not for the product. With a setting of 60, a success or a
    // first failure waits 60 seconds, a second failure 120 and a third 180; a setting of 1200
    // counts as 900, so a third failure waits 2700.
    s_axo.secondsToWait = double(cooldown) * std::max(1, s_axo.failedAttempts);
    s_axo.waitsSince = Clock::UtcNow();
}

SaveData_ExperimentState LoadExperimentState() {
    const auto saved = VGSaveLoad::Load<SaveData_ExperimentState>();
    return saved ? *saved : SaveData_ExperimentState();
}

// --- Beside the game ---

Known Complete(KnownExperiments known) {
    Json all = Json::object();
    for (const auto& [id, experiment] : known.byId) all[id] = ToJson(experiment.Variables);
    known.variables = std::make_shared<const Json>(std::move(all));
    return std::make_shared<const KnownExperiments>(std::move(known));
}

Known ReadKept(const Files::Path& file) {
    KnownExperiments known;
    try {
        // A missing file, as at the very first start, counts as an empty object and isn't a fault.
        // Broken text is one, and leaves the record empty.
        const auto text = Files::ReadIfThere(file);
        const Json kept = text ? ParseJson(*text, file.string()) : Json::object();
        for (const auto& [id, experiment] : FromJson<OrderedMap<std::string, Json>>(kept)) {
            try {
                known.byId.Set(id, FromJson<SaveData_Experiment>(experiment));
            } catch (const JsonError& error) { // the others hold
                known.faults.push_back(id + ": " + error.what());
            }
        }
    } catch (const Error& error) { // the next answer replaces it
        known.faults.push_back(error.what());
    }
    return Complete(std::move(known));
}

// What the service couldn't say, or said so that its feature can't read it, stays as it was: a slip there
// must reset nothing that the player has.
void GoOnWithGoodAnswers(AssignedExperiments& assigned, const Experiments& before) {
    const auto stays = [&](const std::string& id, const std::string& fault) {
        const SaveData_Experiment* good = before.Find(id);
        // Without an earlier answer there is nothing to go back to, so the new one is left as it
        // came and no fault is noted.
        if (!good) return;
        assigned.experiments.Set(id, *good);
        assigned.faults.push_back(id + " stays as it was: " + fault);
    };
    for (const std::string& id : assigned.unanswered) stays(id, "there is no answer");
    for (const AnyExperimentData* record : AnyExperimentData::All()) {
        const SaveData_Experiment* experiment = assigned.experiments.Find(record->id);
        if (!experiment) continue;
        try {
            // Only a trial: what matters is whether the feature's record throws on the new
            // variables. An experiment without such a record isn't tried.
            record->Read(ToJson(experiment->Variables));
        } catch (const std::exception& error) {
            stays(record->id, error.what());
        }
    }
}

Known ReadAndKeep(const std::vector<AXOAssignmentsData>& answer, const Experiments& before,
                  const Files::Path& file) {
    AssignedExperiments assigned(answer);
    GoOnWithGoodAnswers(assigned, before);
    KnownExperiments known{.byId = std::move(assigned.experiments), .faults = std::move(assigned.faults)};
    try {
        // The merged set is written and not the bare answer, so an experiment that stayed as it
        // was is still there after a restart.
        Files::WriteSafely(file, JsonText(ToJson(known.byId)));
    } catch (const FileError& error) { // it holds until the game ends
        known.faults.push_back(error.what());
    }
    return Complete(std::move(known));
}

Files::Path KeptExperiments() {
    return Files::DataFolder() / "experiments.json";
}
// Asking with an error code doesn't throw. A missing file counts as small, so Init reads it
// directly and gets an empty record.
bool IsLarge(const Files::Path& file) {
    constexpr std::uintmax_t k_bytes = 100'000;
    std::error_code missing;
    const std::uintmax_t size = std::filesystem::file_size(file, missing);
    return !missing && size > k_bytes;
}
// What this player was answered last.
Known OwnAnswers() {
    // After a change of player this is an empty record, so that his question and his merged
    // answers take nothing from the one before, although the game still reads the old s_axo.known.
    return s_axo.knownOf == s_axo.player ? s_axo.known : std::make_shared<const KnownExperiments>();
}
Promise<Known> ReadAndKeepBesideTheGame(AXOAssignments answer) {
    // The captures are made before the work leaves the game's thread. The shared pointer in before
    // keeps that record alive even when Note puts another in its place.
    return InBackground([answer = std::move(answer), before = OwnAnswers(), file = KeptExperiments()] {
        return ReadAndKeep(*answer, before->byId, file);
    });
}

// --- Asking ---

void Note(const Known& known) {
    for (const std::string& fault : known->faults) Log::Error(fault);
    s_axo.known = known;
    // Credits the answers to whoever is the player now, so there must be no wait between Fetch's
    // CheckPlayer and this.
    s_axo.knownOf = s_axo.player;
}
// Those are read one variable at a time, if at all.
void TellOfMissingRecords(const Known& known) {
    std::string missing;
    for (const auto& [id, experiment] : known->byId)
        if (std::ranges::find(AnyExperimentData::All(), id, &AnyExperimentData::id) ==
            AnyExperimentData::All().end())
            missing += (missing.empty() ? "" : "\n") + id;
    if (!missing.empty()) Log::Info("The following experiments were missing classes:\n " + missing);
}
// The getters here see the new answers at once, while VGExperimentState has them only when the
// promise is settled.
Promise<> Use(const Known& known) {
    Note(known);
    TellOfMissingRecords(known);
    return VGExperimentState::SetDataInBackground(known->variables, ExperimentSource::AXO);
}

Promise<std::string> AskForKvd() {
    // An id that was saved once is used without asking again. With neither a saved one nor the
    // service, the result is "", which Fetch treats as a failure.
    if (!s_axo.saved.KVD.empty()) return Promise<std::string>::Resolved(s_axo.saved.KVD);
    ServiceLocator& services = ServiceLocator::Instance();
    return services.HasService<IKVDService>() ? services.GetService<IKVDService>().GetKVD()
                                              : Promise<std::string>::Resolved("");
}

Promise<AXOAssignments> AskForAssignments(const Json& attributes) {
    // Static, so that it is still there when the answer comes, long after this function has
    // returned.
    static OvrinAXOAdapter s_adapter;
    AXOGetAssignmentsRequest request;
    request.attributes = attributes;
    request.assignments = k_explicitExperiments;
    request.includeGamewideExperiments = true;
    request.source = "axo_manager";
    return s_adapter.GetAssignments(s_axo.kvd, request);
}

OrderedMap<std::string, std::string> Variants() { // by full ids
    OrderedMap<std::string, std::string> variants;
    // Held in a local on purpose: OwnAnswers may return a fresh record that nobody else owns, and
    // looping over its map directly could leave the loop with a destroyed one.
    const Known known = OwnAnswers();
    for (const auto& [shortId, experiment] : known->byId)
        for (const auto& [id, variant] : experiment.FullNameToVariant) variants.Set(id, variant);
    return variants;
}

// A late answer must not give the next player the last one's id and experiments.
void CheckPlayer(int player) {
    if (player != s_axo.player) throw Error("Another player has come meanwhile");
}

Task<> Fetch() {
    // Taken before the first wait, to be compared with the current number after each one.
    const int player = s_axo.player;
    const std::string kvd = co_await AskForKvd();
    CheckPlayer(player);
    s_axo.kvd = kvd;
    if (kvd.empty()) throw Error("There is no player id");
    const Json attributes = PlayerAttributes::Tell(ReadableJson(s_axo.saved.Attributes));
    // A copy, because only the plain attributes are saved at the end. The assignments are gathered
    // anew for each question and must not pile up in the saved ones.
    Json told = attributes;
    TellNotedAssignments(told);
    // Variant "b" of an experiment with the full id "x_1" is sent as
    // "request.custom.assignments.x_1" with the value "b".
    for (const auto& [id, variant] : Variants()) told["request.custom.assignments." + id] = variant;

    const AXOAssignments answer = co_await AskForAssignments(told);
    CheckPlayer(player);
    const Known known = co_await ReadAndKeepBesideTheGame(answer);
    CheckPlayer(player);
    co_await Use(known);
    CheckPlayer(player);
    // Saved only after everything before has worked; after a failure the next question starts from
    // the same saved state.
    s_axo.saved = {.KVD = s_axo.kvd, .HasMigrated = true, .Attributes = JsonText(attributes)};
    VGSaveLoad::Save(s_axo.saved);
    // Variants reads s_axo.known, so it must come after Use to give the new answers. The event
    // follows last, so that its listeners find everything in place.
    NoteAssignments(Variants(), "axo_manager");
    SystemEventManager::Instance().RaiseEvent(SystemEventType::AxoUpdated);
}

// Turns every exception into false. If one got out, FetchAndWait would skip its count of failures
// and its cooldown.
Task<bool> TryFetch() {
    try {
        co_await Fetch();
        co_return true;
    } catch (const std::exception& error) {
        Log::Warning(std::string("Fetch Assignments Result has Error: ") + error.what());
        // The live event comes with the assignments.
        ErrorReporting::LogErrorToAnalytics("Error while fetching event data", error.what(),
                                            "VGEventExperimentApi");
    }
    co_return false;
}

bool IsTimeKnown() {
    const ITimerService* timers = VGServices::GetTimerService();
    return timers && !timers->IsRemoteTimeDirty();
}

// Until the server's time is known, the device's signs the question. It may be years off, and is refused
// then.
Task<bool> FetchAndWait() {
    // Noted before the question: if the time was known already, the device's clock wasn't to
    // blame, and a second try at once would be no better.
    const bool wasTimeKnown = IsTimeKnown();
    bool isDone = co_await TryFetch();
    if (!isDone && !wasTimeKnown) {
        constexpr int k_patience = 20;
        // Looks at most 20 times, a quarter of a second apart, so it gives up after about 5
        // seconds.
        for (int looks = 0; !IsTimeKnown() && looks < k_patience; ++looks) co_await Delay(0.25f);
        if (IsTimeKnown()) isDone = co_await TryFetch();
    }
    // Both tries count as one failure. This has to come before SetCooldown, which multiplies by
    // it.
    s_axo.failedAttempts = isDone ? 0 : s_axo.failedAttempts + 1;
    s_axo.awaitsServer = !isDone && !IsTimeKnown();
    SetCooldown();
    co_return isDone;
}

} // namespace

Routine AXOManager::Init() {
    // Must be loaded before the first question, which takes the player id and the earlier
    // attributes from it.
    s_axo.saved = LoadExperimentState();
    VGExperimentState::RetrievePersistedData();
    const Files::Path file = KeptExperiments();
    if (IsLarge(file)) { // it would hold up the loading picture
        const Promise<Known> kept = InBackground([file] { return ReadKept(file); });
        co_await Settled(kept);
        const Promise<> used = Use(kept.Value());
        co_await Settled(used);
    } else {
        Note(ReadKept(file));
        // An empty set would overwrite what RetrievePersistedData has just brought back.
        if (!s_axo.known->variables->empty()) // else those of an older version count
            VGExperimentState::SetData(*s_axo.known->variables, ExperimentSource::AXO);
    }
    // Set only now: until then Update starts nothing, so an answer can't arrive first and be
    // replaced by the older kept one.
    s_axo.isReady = true;
    FetchAssignments();
}

void AXOManager::Update() {
    // A cooldown of 0 or less turns off only the repeating; Init and the two public calls still
    // ask.
    if (!s_axo.isReady || IsFetching() || HalcyraAppConfig::Settings.AXORequestCooldown <= 0) return;
    // Once the server's time has come after a start without a network, the rest of the cooldown
    // isn't waited for.
    const bool isServerBack = s_axo.awaitsServer && IsTimeKnown();
    const bool isWaiting =
        IsRecent(s_axo.waitsSince, TimeSpan::FromSeconds(s_axo.secondsToWait), Clock::UtcNow());
    if (isServerBack || !isWaiting) FetchAssignments();
}

Promise<bool> AXOManager::FetchAssignments() {
    if (platform::LocalServer::AddressOf("OVRIN", "").empty()) {
        // Without an address nothing is asked. The cooldown still starts, or Update would come
        // back here in every frame.
        SetCooldown();
        return Promise<bool>::Resolved(false);
    }
    // A question under way is shared: whoever calls meanwhile gets the same promise, and no second
    // request is sent.
    if (!IsFetching()) s_axo.fetch = FetchAndWait();
    return *s_axo.fetch;
}

Promise<bool> AXOManager::ReFetchAssignments() {
    return FetchAssignments();
}

Promise<bool> AXOManager::ReloadFromCloudSave() {
    s_axo.saved = LoadExperimentState();
    // The new number makes an older question that is still running fail at its next CheckPlayer,
    // before it can save anything for the new player.
    ++s_axo.player;
    // Otherwise FetchAssignments would take the old question for a current one and return its
    // promise.
    s_axo.fetch.reset(); // it asks for the player who was here before
    return FetchAssignments();
}

bool AXOManager::IsAXOReady() {
    return s_axo.isReady;
}
std::string AXOManager::KVD() {
    return s_axo.kvd;
}

// The reference leads into the current record, which the next answer replaces, so it must not be
// kept for later.
const Experiments& AXOManager::All() {
    return s_axo.known->byId;
}
const SaveData_Experiment* AXOManager::GetExperiment(const std::string& experimentId) {
    // Only a warning to the caller: the search goes on, and before Init has read anything it finds
    // nothing and gives null. A pointer from here lasts no longer than the current record.
    if (!s_axo.isReady) Log::Error("AXO Manager is still Initializing!");
    return s_axo.known->byId.Find(experimentId);
}
bool AXOManager::IsActive(const std::string& experimentId) {
    return GetBoolOrDefault(experimentId, "active", false);
}

// Joins the search for the experiment with one of its typed getters, given as a member pointer. T
// is deduced from both the fallback and that getter, so the two must agree.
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
