#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

struct SaveData_PermaCostIncs {
    engine::OrderedMap<std::string, int> PermaIncrements; // by tag

    FIELDS_NAMED(SaveData_PermaCostIncs, (PermaIncrements, "0"))
};

} // namespace game
