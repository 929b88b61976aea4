#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

namespace game {

struct SaveData_Tutorial {
    static constexpr const char* FileID = "Tutorial";

    std::vector<std::string> m_tipsShownBefore;

    FIELDS_NAMED(SaveData_Tutorial, (m_tipsShownBefore, "0"))
};

} // namespace game
