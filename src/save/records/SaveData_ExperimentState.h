#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

// The experiments themselves stay on the device: AXOManager keeps them.
struct SaveData_ExperimentState {
    static constexpr const char* FileID = "ExperimentState";

    std::string KVD; // the parent company's id of the player
    bool HasMigrated = false;
    std::string Attributes; // what was told of the player, a JSON object

    FIELDS_NAMED(SaveData_ExperimentState, (KVD, "0"), (HasMigrated, "1"), (Attributes, "2"))
};

} // namespace game
