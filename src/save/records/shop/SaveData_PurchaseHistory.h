#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <optional>
#include <string>

namespace game {

struct SaveData_PurchaseHistory {
    static constexpr const char* FileID = "PurchaseHistory";

    std::optional<engine::OrderedMap<std::string, int>> PurchaseCounts; // none until something was bought

    FIELDS_NAMED(SaveData_PurchaseHistory, (PurchaseCounts, "0"))
};

} // namespace game
