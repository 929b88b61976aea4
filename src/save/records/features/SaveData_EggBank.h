#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

namespace game {

struct SaveData_EggBank {
    static constexpr const char* FileID = "EggBank";
    static constexpr bool k_hasBareBinaryList = true;

    std::vector<std::string> CollectedEggs; // in order

    FIELDS_NAMED(SaveData_EggBank, (CollectedEggs, "0"))
};

} // namespace game
