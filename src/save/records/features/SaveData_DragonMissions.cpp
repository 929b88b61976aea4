/*
 * Looks up the save data of a dragon by its guid, but only if the dragon is assigned to this
 * mission.
 */
#include "save/records/features/SaveData_DragonMissions.h"

#include "beings/dragons/OwnedMonsterManager.h"
#include "engine/base/NumberText.h"

#include <algorithm>

namespace game {

const SaveData_DrawnObject*
SaveData_DragonMissionInstance::GetDragonSaveDataByGUID(const std::string& guid) const {
    if (std::ranges::find(AssignedDragons, guid) == AssignedDragons.end()) return nullptr;
    // Guids are text here but numbers there; text that can't be parsed is looked up as 0.
    return OwnedMonsterManager::GetMonsterSaveDataWithGUID(
        engine::ParseNumber<std::uint64_t>(guid).value_or(0));
}

} // namespace game
