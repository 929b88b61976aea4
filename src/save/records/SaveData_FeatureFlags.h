#pragma once

#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>

namespace game {

// Features that the player has unlocked, or lost.
struct SaveData_FeatureFlags : engine::OrderedMap<std::string, bool> {
    void SetFeatureFlag(const std::string& key, bool value) { Set(key, value); }
    std::optional<bool> TryGetFlagValue(const std::string& key) const {
        const bool* value = Find(key);
        return value ? std::optional(*value) : std::nullopt;
    }
};

} // namespace game
