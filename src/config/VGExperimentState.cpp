/*
 * Holds one raw JSON object per source, merges them in the order of the enum and reads the result
 * into the registered experiment records. Setting, clearing or restoring a source replaces its raw
 * object and then rebuilds the records from both sources. Reading is kept apart from publishing,
 * so a large object can be read in the background and only the finished records are handed over.
 * Listeners are told once the records are in place.
 */
#include "config/VGExperimentState.h"

#include "config/ExperimentData.h"
#include "engine/object/Background.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <array>

using namespace engine;

namespace game {

// --- The records ---

static std::vector<AnyExperimentData*>& AllExperimentData() {
    // Records add themselves in their constructors, which for global objects run in no fixed order
    // between source files. A static inside the function exists from the first call on, whichever
    // constructor comes first.
    static std::vector<AnyExperimentData*> s_all;
    return s_all;
}
AnyExperimentData::AnyExperimentData(const char* experimentId) : id(experimentId) {
    // Only the address is kept and nothing here takes it out again, so a record must live as long
    // as the list is used.
    AllExperimentData().push_back(this);
}
const std::vector<AnyExperimentData*>& AnyExperimentData::All() {
    return AllExperimentData();
}

// --- The sources ---

using RawExperiments = std::array<std::shared_ptr<const Json>, 2>; // by source; null: it says nothing
// Indexed by the number of the ExperimentSource. A source is changed by putting in a new pointer,
// never by editing the object, so a copy of this array is a cheap and stable snapshot.
static RawExperiments s_rawExperiments;

// In the order of AnyExperimentData::All. One that doesn't fit its record is left out, and reported.
struct ReadExperiments {
    // Holds one entry per experiment, with null where there is nothing to set, because Publish
    // pairs records with experiments by index.
    std::vector<std::shared_ptr<const void>> records;
    std::vector<std::string> faults;
};

// Gives null both for an experiment that is not mentioned and for one that cannot be read. Only
// the second adds a fault.
static std::shared_ptr<const void> ReadRecord(const AnyExperimentData& experiment, const Json& said,
                                              std::vector<std::string>& faults) {
    const auto variables = said.find(experiment.id);
    if (variables == said.end()) return nullptr;
    try {
        return experiment.Read(*variables);
    } catch (const std::exception& error) {
        faults.push_back(std::string("Failure parsing experiment: ") + experiment.id + ": " + error.what());
        return nullptr;
    }
}

// Works on its argument and collects faults instead of reporting them, because it also runs in the
// background. If the assignments say {"a": {"x": 1, "y": 2}} and the test says {"a": {"x": 5}},
// experiment a is read from {"x": 5, "y": 2}.
static ReadExperiments ReadAll(const RawExperiments& sources) {
    const auto& [assigned, tested] = sources;
    Json all = Json::object();
    for (const auto& source : sources)
        if (source) JSONMergeExtension::Merge(all, *source);
    ReadExperiments read;
    for (const AnyExperimentData* experiment : AnyExperimentData::All()) {
        auto& record = read.records.emplace_back(ReadRecord(*experiment, all, read.faults));
        // When the merged variables cannot be read and the test had a part in them, the
        // assignments alone get a second try. The first fault stays in the list and is reported
        // even if this succeeds.
        if (!record && assigned && tested && tested->contains(experiment->id)) // as it is without the test
            record = ReadRecord(*experiment, *assigned, read.faults);
    }
    return read;
}

static void Publish(const ReadExperiments& read) {
    // Experiments without a record are set to null, which clears what an earlier source had given
    // them. The news comes after the whole loop, so no listener sees old and new records mixed.
    for (std::size_t i = 0; i < read.records.size(); ++i) AnyExperimentData::All()[i]->Set(read.records[i]);
    for (const std::string& fault : read.faults)
        ErrorReporting::RecordException("ExperimentParsingFailure", fault);
    VGExperimentState::DataRegenerated();
}

void VGExperimentState::RegenerateData() {
    Publish(ReadAll(s_rawExperiments));
}

// The key contains the name of the enum value, as in "VGExperimentConfigCache:VELL_AB", so
// renaming a source would lose its saved data.
static std::string CacheKeyOf(ExperimentSource source) {
    return "VGExperimentConfigCache:" + EnumName(source);
}

static void SetRaw(Json value, ExperimentSource source) {
    // Anything but an object becomes an empty object and not a null pointer, so the source counts
    // as having spoken.
    if (!value.is_object()) value = Json::object();
    s_rawExperiments[int(source)] = std::make_shared<Json>(std::move(value));
}

void VGExperimentState::SetData(const Json& value, ExperimentSource source) {
    SetRaw(value, source);
    IPersistencyService* store = VGServices::GetDB();
    // The text is written from the stored object, after SetRaw has put it in order. Without a
    // store the data still counts for this run.
    if (store && source == ExperimentSource::VELL_AB)
        store->SetString(CacheKeyOf(source), JsonText(*s_rawExperiments[int(source)], true));
    RegenerateData();
}

Promise<> VGExperimentState::SetDataInBackground(std::shared_ptr<const Json> value, ExperimentSource source) {
    s_rawExperiments[int(source)] = std::move(value);
    // The task gets its own copy of the pointers and hands it back with the result. That keeps the
    // objects alive, so no new object can take an old address and pass the comparison below.
    return InBackground([sources = s_rawExperiments] { return std::pair(sources, ReadAll(sources)); })
        .Then([](const auto& done) {
            // Compares pointers, not contents. If either source was replaced during the reading,
            // the result is out of date and the present sources are read afresh.
            if (done.first == s_rawExperiments) // else somebody has said more meanwhile
                Publish(done.second);
            else
                RegenerateData();
        });
}

void VGExperimentState::ClearData(ExperimentSource source) {
    s_rawExperiments[int(source)] = nullptr;
    // Without this the next RetrievePersistedData could bring the cleared data back.
    if (IPersistencyService* store = VGServices::GetDB()) store->Remove(CacheKeyOf(source));
    RegenerateData();
}

static void ReadCache(IPersistencyService& store, ExperimentSource source) {
    const std::string key = CacheKeyOf(source), text = store.GetString(key);
    if (text.empty()) return;
    try {
        SetRaw(ParseJson(text, key), source);
    } catch (const JsonError& error) { // it would stop every further start
        ErrorReporting::RecordException(error);
        store.Remove(key);
    }
}

// Older versions kept the season and the beacons apart. They count until the assignments of this one are
// known.
static void LoadLegacyCaches(IPersistencyService& store) {
    // Three old entries become one object in the form of the assignments: the season as
    // hc_royal_pass, the other two together under hc_basic_camp.
    constexpr const char *k_season = "RoyalPassCacheDbKey", *k_missions = "BeaconsCacheDbKey",
                         *k_beacons = "BeaconsThresholdsCacheDbKey";
    Json all = Json::object();
    const auto take = [&](const char* key, Json& into, const char* name) {
        const std::string text = store.GetString(key);
        if (text.empty()) return;
        try {
            // The right side is evaluated first, so a text that does not parse leaves no member
            // behind and the checks for emptiness below stay true.
            into[name] = ParseJson(text, key);
        } catch (const JsonError& error) {
            ErrorReporting::RecordException(
                "VGExperimentStateException", "[Legacy Cache] Error while loading config from cache",
                {{"experiment_state_error", std::string("DeserializeObject: ") + error.what()}});
        }
    };
    take(k_season, all, "hc_royal_pass");
    Json camp = Json::object();
    take(k_missions, camp, "beacon_missions");
    take(k_beacons, camp, "beacons");
    if (!camp.empty()) all["hc_basic_camp"] = camp;
    const std::string cache = CacheKeyOf(ExperimentSource::AXO); // what is there is newer
    if (!all.empty() && store.GetString(cache).empty()) store.SetString(cache, JsonText(all, true));
    // Removed whether or not they could be read or were needed, so the takeover happens once. It
    // must come after the new cache is written.
    for (const char* key : {k_season, k_missions, k_beacons}) store.Remove(key);
}

void VGExperimentState::RetrievePersistedData() {
    IPersistencyService* store = VGServices::GetDB();
    if (!store) return;
    ReadCache(*store, ExperimentSource::VELL_AB);
    // Has to run before the assignments' cache is read, since it may fill that cache. Assignments
    // already set during this run are kept, as the cache could only be older.
    LoadLegacyCaches(*store);
    if (!s_rawExperiments[int(ExperimentSource::AXO)]) ReadCache(*store, ExperimentSource::AXO);
    RegenerateData();
}

// --- Merging ---

void JSONMergeExtension::Merge(Json& target, const Json& content) {
    if (target.is_array() && content.is_array()) target = content;
    if (!target.is_object() || !content.is_object()) return;
    // Merging {"a": null, "b": [3], "c": null} into {"a": 1, "b": [1, 2], "c": {"x": 1}} gives
    // {"a": 1, "b": [3], "c": null}. A name that the target lacks is taken over as it is, even
    // with a null.
    for (const auto& [name, value] : content.items()) {
        const auto known = target.find(name);
        if (known == target.end())
            target[name] = value;
        else if (known->is_structured() && known->type() == value.type())
            Merge(*known, value);
        else if (known->is_structured() || !value.is_null())
            *known = value;
    }
}

} // namespace game
