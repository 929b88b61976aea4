#pragma once

#include "save/engine/VGSyncObject.h"

#include <string>
#include <variant>
#include <vector>

namespace game {

struct SyncAction_ReplaceFile {
    std::string file;
    VGSyncObject document;
};
struct SyncAction_ClearFile {
    std::string file;
};

// Changes of save files that belong together: all of them are stored, or none.
using VGSyncAction = std::vector<std::variant<SyncAction_ReplaceFile, SyncAction_ClearFile>>;

} // namespace game
