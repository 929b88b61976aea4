/*
 * Keeps the experiments as JSON under one key of the local key-value store: BeforeExport writes
 * them there and AfterImport takes them back. The attributes are held as JSON text and converted
 * on each access. The getters parse an experiment's text variables and fall back to the default.
 */
#include "save/records/SaveData_ExperimentState.h"

#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

static const char* const k_cache = "SaveData_ExperimentStateLocalCache";

template <class T>
static T ValueOr(const engine::OrderedMap<std::string, std::string>& variables, const std::string& name,
                 std::optional<T> (*parse)(std::string_view), T def) {
    const std::string* text = variables.Find(name);
    return text ? parse(*text).value_or(def) : def;
}

bool SaveData_Experiment::GetBoolOrDefault(const std::string& name, bool def) const {
    return ValueOr(Variables, name, engine::ParseBool, def);
}
int SaveData_Experiment::GetIntOrDefault(const std::string& name, int def) const {
    return ValueOr(Variables, name, engine::ParseNumber<int>, def);
}
float SaveData_Experiment::GetFloatOrDefault(const std::string& name, float def) const {
    return ValueOr(Variables, name, engine::ParseNumber<float>, def);
}
std::string SaveData_Experiment::GetStringOrDefault(const std::string& name, const std::string& def) const {
    return Variables.GetOr(name, def);
}

// Experiments that can't be serialized are stored as "", which AfterImport treats as no cache.
// Without a store nothing is written.
void SaveData_ExperimentState::BeforeExport() const {
    IPersistencyService* store = VGServices::GetDB();
    const std::string experiments = VGJson::Serialize(Experiments).value_or("");
    if (store && store->GetString(k_cache) != experiments) // they can be large, and rarely change
        store->SetString(k_cache, experiments, true);
}

// An empty cache leaves Experiments as it is, but one that can't be parsed empties it.
void SaveData_ExperimentState::AfterImport(const VGSyncObject&) {
    IPersistencyService* store = VGServices::GetDB();
    const std::string cache = store ? store->GetString(k_cache) : "";
    if (!cache.empty())
        Experiments = VGJson::Deserialize<decltype(Experiments)>(cache).value_or(decltype(Experiments)());
}

// Text that is empty or can't be parsed gives an empty map.
engine::ValueMap SaveData_ExperimentState::GetAttributes() const {
    return Attributes.empty()
               ? engine::ValueMap()
               : VGJson::Deserialize<engine::ValueMap>(Attributes).value_or(engine::ValueMap());
}
// If serializing fails, the old text is replaced by "", which GetAttributes reads as an empty map.
void SaveData_ExperimentState::SetAttributes(const engine::ValueMap& attributes) {
    Attributes = VGJson::Serialize(attributes).value_or("");
}

} // namespace game
