#pragma once

#include "engine/json/JsonMapping.h"
#include "framework/logging/ErrorReporting.h"

#include <optional>
#include <string>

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
};

} // namespace game
