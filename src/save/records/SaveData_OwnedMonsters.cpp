#include "save/records/SaveData_OwnedMonsters.h"

#include "engine/base/Log.h"

namespace game {

// The dragons' own guids hold. The keys under which they were written are for who has lost his.
void SaveData_OwnedMonsters::AfterImport(const VGSyncObject&) {
    engine::OrderedMap<std::uint64_t, SaveData_DrawnObject> valid;
    for (auto& [key, dragon] : OwnedMonsters) {
        if (dragon.m_guid == 0 && !dragon.m_prefabName.empty()) dragon.m_guid = key;
        if (dragon.m_guid != 0)
            valid.Set(dragon.m_guid, dragon);
        else
            engine::Log::Error("Found invalid monster in owned monsters list!");
    }
    OwnedMonsters = std::move(valid);
}

} // namespace game
