#include "save/records/features/SaveData_DailyPass.h"

#include "save/engine/VGSyncObject.h"

#include <algorithm>

namespace game {

void SaveData_DailyPass::AfterImport(const VGSyncObject& document) {
    if (!document.ContainsKey("-1")) // the first format had local times
        for (engine::DateTime* time : {&CreationTime, &LastCollectedTime, &LastUpdatedTime})
            *time = time->WithKind(engine::DateKind::Local).ToUtc();
    // If it couldn't be read, all days would count as missed.
    LastUpdatedTime = std::max({CreationTime, LastCollectedTime, LastUpdatedTime});
}

} // namespace game
