/*
 * Keeps two lists of breed names, the seen and the discovered ones, under a file id.
 */
#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

namespace game {

struct SaveData_DragonBook {
    static constexpr const char* FileID = "DragonBook";

    std::vector<std::string> seenBreeds, discoveredBreeds;

    FIELDS_NAMED(SaveData_DragonBook, (seenBreeds, "0"), (discoveredBreeds, "1"))
};

} // namespace game
