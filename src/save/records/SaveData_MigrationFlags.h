#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// Changes of old saves that were made already.
struct SaveData_MigrationFlags {
    engine::OrderedSet<std::string> Flags;

    FIELDS_NAMED(SaveData_MigrationFlags, (Flags, "0"))

    bool HasFlag(const std::string& migration) const { return Flags.Contains(migration); }
    void SetFlag(const std::string& migration) { Flags.Add(migration); }
};

} // namespace game
