/*
 * Finds a dragon's saved object by its GUID, but only if the mission lists that GUID among its
 * assigned dragons.
 */
#include "save/records/SaveData_DragonMissions.h"

#include "engine/base/NumberText.h"
#include "save/records/SaveData_OwnedMonsters.h"

#include <algorithm>

namespace game {

const SaveData_DrawnObject*
SaveData_DragonMissionInstance::GetDragonSaveDataByGUID(const std::string& guid,
                                                        const SaveData_OwnedMonsters& owned) const {
    if (std::ranges::find(AssignedDragons, guid) == AssignedDragons.end()) return nullptr;
    // The owned dragons are keyed by number; text that isn't one is looked up as 0.
    return owned.OwnedMonsters.Find(engine::ParseNumber<std::uint64_t>(guid).value_or(0));
}

} // namespace game
