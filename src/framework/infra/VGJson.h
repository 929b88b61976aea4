#pragma once

#include "engine/json/JsonMapping.h"
#include "framework/logging/ErrorReporting.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// JSON for data that may be damaged: what can't be read or written is reported to the crash reporter.
class VGJson {
public:
    template <class T> static std::optional<std::string> Serialize(const T& object) {
        try {
            return engine::JsonText(engine::ToJson(object));
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
            return std::nullopt;
        }
    }
    // Nothing when the text isn't such an object.
    template <class T>
    static std::optional<T> Deserialize(const std::string& json, engine::JsonRules rules = {}) {
        try {
            return engine::FromJson<T>(engine::ParseJson(json), rules);
        } catch (const std::exception& error) {
            ErrorReporting::RecordException(error);
            return std::nullopt;
        }
    }
    // One that can't be read doesn't take the others away. Nor does one without what IsWhole of its type asks
    // for.
    template <class T> static std::vector<T> ReadEach(const std::vector<engine::Json>& entries) {
        std::vector<T> read;
        for (const engine::Json& entry : entries) {
            try {
                T one = engine::FromJson<T>(entry, {.ignoreCase = true});
                if constexpr (requires { one.IsWhole(); })
                    if (!one.IsWhole()) throw engine::JsonError("it lacks what it is known by");
                read.push_back(std::move(one));
            } catch (const std::exception& error) {
                ErrorReporting::RecordException(error);
            }
        }
        return read;
    }
    template <class T> static std::vector<T> DeserializeEach(const std::string& json) {
        return json.empty() ? std::vector<T>()
                            : ReadEach<T>(Deserialize<std::vector<engine::Json>>(json).value_or(
                                  std::vector<engine::Json>()));
    }
};

// A list from outside, by itself or in a record: an entry that can't be read is left out of it.
template <class T> struct ReadableEntries : std::vector<T> {
    using std::vector<T>::vector;
    bool isWhole = true; // nothing was left out
};
template <class T> void ReadJson(const engine::Json& json, ReadableEntries<T>& entries) {
    const auto sent = engine::FromJson<std::vector<engine::Json>>(json);
    std::vector<T>& read = entries;
    read = VGJson::ReadEach<T>(sent);
    entries.isWhole = read.size() == sent.size();
}
template <class T> void WriteJson(engine::Json& json, const ReadableEntries<T>& entries) {
    json = engine::ToJson<std::vector<T>>(entries);
}

// The same for the members of an object. Nor does a name that this version doesn't know cost the others.
template <class K, class T> struct ReadableMembers : engine::OrderedMap<K, T> {
    using engine::OrderedMap<K, T>::OrderedMap;
};
template <class K, class T> void ReadJson(const engine::Json& json, ReadableMembers<K, T>& members) {
    std::vector<engine::Json> each;
    for (auto& [name, member] : engine::FromJson<engine::OrderedMap<std::string, engine::Json>>(json))
        each.push_back({{name, std::move(member)}});
    members = {};
    for (const auto& one : VGJson::ReadEach<engine::OrderedMap<K, T>>(each))
        for (const auto& [key, member] : one) members.Set(key, member);
}
template <class K, class T> void WriteJson(engine::Json& json, const ReadableMembers<K, T>& members) {
    json = engine::ToJson<engine::OrderedMap<K, T>>(members);
}

} // namespace game
