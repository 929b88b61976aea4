#pragma once

#include "engine/base/DateTime.h"

#include <string>

namespace game {

// One of the player's places for chests, which take their time to open.
struct VictoryChestVO {
    std::string m_chestPrefabName;
    engine::DateTime m_timeUnlockStarted; // UTC
    bool m_hasStartedUnlocking = false;
};

} // namespace game
