#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/infra/VGJson.h"

#include <string>
#include <vector>

namespace game {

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
        return VGJson::DeserializeEach<T>(GetStringOrDefault(name));
    }
};

using Experiments = engine::OrderedMap<std::string, SaveData_Experiment>; // by their short ids

} // namespace game
