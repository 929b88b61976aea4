/*
 * Keeps the settings in one map, backed by preferences.json in the data folder. The first access
 * goes through Values(), which loads the file; from then on getters and setters touch only memory.
 * Changes mark the state, Save writes the whole map if it is marked, and Reload empties the state
 * so that the next access loads again.
 */
#include "engine/store/Preferences.h"

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Files.h"

namespace engine::Preferences {
namespace {

struct State {
    ValueMap values;
    bool isRead = false, isChanged = false;
    bool maySave = true; // not over a file that only can't be read now: the next start finds it again
} s_state;

Files::Path File() {
    return Files::DataFolder() / "preferences.json";
}

// Skips kinds other than whole number, float and string without an error, so an entry such as true
// or null is gone from the file after the next Save that writes.
ValueMap Parse(const std::string& text) {
    ValueMap values;
    const Json json = ParseJson(text, File().string());
    if (!json.is_object()) throw JsonError("expected an object", File().string());
    for (const auto& [name, value] : json.items()) {
        if (value.is_number_integer())
            values.Set(name, value.get<std::int32_t>());
        else if (value.is_number_float())
            values.Set(name, value.get<float>());
        else if (value.is_string())
            values.Set(name, value.get<std::string>());
    }
    return values;
}

ValueMap& Values() {
    if (s_state.isRead) return s_state.values;
    // Set ahead of the attempt, so a file that fails to load is tried and logged once, not at each
    // access.
    s_state.isRead = true;
    try {
        if (const auto text = Files::ReadIfThere(File())) s_state.values = Parse(*text);
    } catch (const std::exception& error) {
        Log::Error(std::string("The preferences can't be read, so the defaults hold: ") + error.what());
        std::error_code isMissing;
        // Text that was read but doesn't parse may be replaced. After a FileError the contents are
        // unknown, so saving stays off until Reload, unless a folder stands in the file's place.
        s_state.maySave =
            !dynamic_cast<const FileError*>(&error) || std::filesystem::is_directory(File(), isMissing);
        if (!s_state.maySave) return s_state.values;
        try {
            Log::Warning("The damaged file is now " + Files::SetAside(File()).string());
        } catch (const FileError& moving) {
            Log::Error(moving.what());
        }
    }
    return s_state.values;
}

template <class T> T GetOr(const std::string& name, const T& fallback) {
    const Value* value = Values().Find(name);
    return value ? value->AsOr<T>(fallback) : fallback;
}

void Set(const std::string& name, Value value) {
    Value& held = Values()[name];
    // An equal value leaves the mark alone, so Save has nothing to write.
    if (held == value) return;
    held = std::move(value);
    s_state.isChanged = true;
}

} // namespace

std::int32_t GetInt(const std::string& name, std::int32_t fallback) {
    return GetOr(name, fallback);
}
float GetFloat(const std::string& name, float fallback) {
    return GetOr(name, fallback);
}
std::string GetText(const std::string& name, const std::string& fallback) {
    return GetOr(name, fallback);
}

void SetInt(const std::string& name, std::int32_t value) {
    Set(name, value);
}
void SetFloat(const std::string& name, float value) {
    Set(name, value);
}
void SetText(const std::string& name, const std::string& value) {
    Set(name, value);
}

bool Has(const std::string& name) {
    return Values().Contains(name);
}

Value Get(const std::string& name) {
    const Value* value = Values().Find(name);
    return value ? *value : Value();
}

void Delete(const std::string& name) {
    if (Values().Erase(name)) s_state.isChanged = true;
}

void DeleteAll() {
    // Loads the file first if need be. Were the map cleared without that, the next access would
    // bring the old entries back.
    Values().Clear();
    s_state.isChanged = true;
}

std::vector<std::pair<std::string, std::string>> Entries() {
    std::vector<std::pair<std::string, std::string>> entries;
    for (const auto& [name, value] : Values()) entries.emplace_back(name, value.ToText());
    return entries;
}

void Save() {
    if (!s_state.isChanged || !s_state.maySave) return;
    try {
        // The map can be used without Values() here, because isChanged is only set after Values()
        // has run.
        Files::WriteSafely(File(), JsonText(ToJson(s_state.values), true));
        s_state.isChanged = false;
    } catch (const FileError& error) {
        Log::Error(std::string("The preferences aren't saved: ") + error.what());
    }
}

void Reload() {
    s_state = {};
}

} // namespace engine::Preferences
