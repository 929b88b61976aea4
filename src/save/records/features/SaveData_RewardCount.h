#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

// So many objects of a kind, as lists of rewards keep them.
struct SaveData_RewardCount {
    std::string Name;
    int Count = 0;

    FIELDS_NAMED(SaveData_RewardCount, (Name, "0"), (Count, "1"))
};

} // namespace game
