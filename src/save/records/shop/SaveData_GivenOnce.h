#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

struct SaveData_GivenOnce {
    static constexpr const char* FileID = "_GivenOnce";

    engine::OrderedSet<std::string> Ids;

    FIELDS_NAMED(SaveData_GivenOnce, (Ids, "0"))
};

} // namespace game
