#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "game/VGJson.h"

#include <string>
#include <vector>

namespace game {

class VGSyncObject;

// An experiment in which the player takes part.
struct SaveData_Experiment {
    std::string Id, Variant;
    engine::OrderedMap<std::string, std::string> Variables, FullNameToVariant;
    FIELDS(SaveData_Experiment, Id, Variant, Variables, FullNameToVariant)

    // Each gives the default for a variable that is missing or of another kind.
    bool GetBoolOrDefault(const std::string& name, bool def = false) const;
    int GetIntOrDefault(const std::string& name, int def = 0) const;
    float GetFloatOrDefault(const std::string& name, float def = 0) const;
    std::string GetStringOrDefault(const std::string& name, const std::string& def = {}) const;
    bool IsActive(bool def) const { return GetBoolOrDefault("active", def); }
    // A variable that holds JSON. Nothing when it can't be read.
    template <class T> std::optional<T> GetJson(const std::string& name) const {
        const std::string text = GetStringOrDefault(name);
        return text.empty() ? std::nullopt : VGJson::Deserialize<T>(text);
    }
    template <class T> std::vector<T> GetJsonArray(const std::string& name) const {
        return GetJson<std::vector<T>>(name).value_or(std::vector<T>());
    }
};

struct SaveData_ExperimentState {
    static constexpr const char* FileID = "ExperimentState";

    std::string KVD; // the parent company's id of the player
    bool HasMigrated = false;
    std::string Attributes; // a JSON object

    // By their short ids. They stay on the device: not in the file, but in the key-value store.
    engine::OrderedMap<std::string, SaveData_Experiment> Experiments;

    FIELDS_NAMED(SaveData_ExperimentState, (KVD, "0"), (HasMigrated, "1"), (Attributes, "2"))
    void BeforeExport() const;
    void AfterImport(const VGSyncObject& document);

    const SaveData_Experiment* GetExperiment(const std::string& id) const {
        return Experiments.Find(id);
    }                                       // or null
    engine::ValueMap GetAttributes() const; // empty when they can't be read
    void SetAttributes(const engine::ValueMap& attributes);
};

} // namespace game
