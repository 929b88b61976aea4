#pragma once

#include "engine/base/Fields.h"

#include <cstdint>
#include <string>

namespace game {

struct SaveData_VictoryChest {
    std::string m_chestPrefabName;
    std::int64_t m_timeUnlockStarted = 0; // a file time
    bool m_hasStartedUnlocking = false;

    FIELDS_NAMED(SaveData_VictoryChest, (m_chestPrefabName, "0"), (m_timeUnlockStarted, "1"),
                 (m_hasStartedUnlocking, "2"))
};

} // namespace game
