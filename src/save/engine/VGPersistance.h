#pragma once

#include "engine/store/Preferences.h"
#include "framework/infra/VGJson.h"

namespace game {

// Whole objects among the preferences, as JSON.
class VGPersistance {
public:
    static bool Has(const std::string& key) { return engine::Preferences::Has(key); }
    static void Delete(const std::string& key) { engine::Preferences::Delete(key); }

    template <class T> static void SetObject(const std::string& key, const T& object) {
        if (const auto text = VGJson::Serialize(object)) engine::Preferences::SetText(key, *text);
        engine::Preferences::Save();
    }
    // Nothing, and a report, when there is no such object.
    template <class T> static std::optional<T> GetObject(const std::string& key) {
        return VGJson::Deserialize<T>(engine::Preferences::GetText(key));
    }
};

} // namespace game
