#include "levels/LevelDataManager.h"

#include "engine/base/Pending.h"

namespace game {

int LevelDataManager::TotalStarsEarned() {
    PENDING("levels don't give stars");
    return 0;
}

} // namespace game
