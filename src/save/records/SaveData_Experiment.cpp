/*
 * Reads typed values from an experiment's text variables. The bool, int and float getters hand
 * their parser to ValueOr, while text is taken as it is.
 */
#include "save/records/SaveData_Experiment.h"

#include "engine/base/NumberText.h"

namespace game {

// The default stands in both for a missing name and for text that doesn't parse: "abc" read as an
// int with default 7 gives 7.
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

} // namespace game
