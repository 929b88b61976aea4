/*
 * Keeps a switch and the id of a test entry, both off or empty at first.
 */
#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

struct SaveData_BeaconV5 {
    bool Enabled = false;
    std::string TestEntryOmbreviaId;

    FIELDS_NAMED(SaveData_BeaconV5, (Enabled, "0"), (TestEntryOmbreviaId, "1"))
};

} // namespace game
