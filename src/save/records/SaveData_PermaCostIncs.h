#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

struct SaveData_PermaCostIncs {
    int Format = 1;
    engine::OrderedMap<std::string, int> PermaIncrements;
};

} // namespace game
