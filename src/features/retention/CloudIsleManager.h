#pragma once

#include "engine/base/Math.h"

#include <optional>

namespace game {

// The cloud isle beside the camp: an object that is dragged over to its lock opens it.
class CloudIsleManager {
public:
    static bool IsFeatureEnabled();
    static std::optional<engine::Vec2> GetBeaconLockPosition(); // none: there is no lock now
};

} // namespace game
