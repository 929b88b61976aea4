#include "features/retention/DailyQuestManager.h"

#include "engine/base/Pending.h"

namespace game {

void DailyQuestManager::OnDragonPowerChanged(int, const std::function<void()>& postUnlockAction) {
    PENDING("there are no daily quests");
    if (postUnlockAction) postUnlockAction();
}

} // namespace game
