#include "features/dragon_missions/DragonMissionsManager.h"

#include "engine/base/Pending.h"

namespace game {

std::string DragonMissionsManager::GetActiveDMScreen() {
    PENDING("the dragon missions");
    return "dm_hub";
}

} // namespace game
