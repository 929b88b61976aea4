#include "save/records/features/SaveData_DailyPass.h"

#include "save/engine/VGSyncObject.h"

namespace game {

void SaveData_DailyPass::AfterImport(const VGSyncObject& document) {
    if (document.ContainsKey("-1")) return;
    // The first format had local times.
    for (engine::DateTime* time : {&CreationTime, &LastCollectedTime, &LastUpdatedTime})
        *time = time->WithKind(engine::DateKind::Local).ToUtc();
}

} // namespace game
