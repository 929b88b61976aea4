#include "save/records/SaveData_OwnedMonsters.h"

#include "engine/base/Log.h"

namespace game {

// The dragons' own guids hold, not the keys under which they were written.
void SaveData_OwnedMonsters::AfterImport(const VGSyncObject&) {
    engine::OrderedMap<std::uint64_t, SaveData_DrawnObject> valid;
    for (const auto& [key, dragon] : OwnedMonsters) {
        if (dragon.m_guid != 0)
            valid.Set(dragon.m_guid, dragon);
        else
            engine::Log::Error("Found invalid monster in owned monsters list!");
    }
    OwnedMonsters = std::move(valid);
}

} // namespace game
