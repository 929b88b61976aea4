#pragma once

#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// What this device still has to send to the player's copy in the cloud. Never goes there itself.
struct SaveData_Cloud {
    static constexpr const char* FileID = "CloudState";
    static constexpr int k_lastBinaryKey = 1;

    bool IsActive = false;
    engine::OrderedSet<std::string> PendingFiles;
    bool IsWholeSaveDue = false; // this game takes the place of the copy, as a whole, before single files do

    FIELDS_NAMED(SaveData_Cloud, (IsActive, "0"), (PendingFiles, "1"), (IsWholeSaveDue, "2"))
};

} // namespace game
