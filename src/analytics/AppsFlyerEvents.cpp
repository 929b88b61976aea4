#include "analytics/AppsFlyerEvents.h"

#include "board/objects/BoardHooks.h"
#include "engine/base/Pending.h"

namespace game {

static const bool s_chestMilestone =
    (BoardHooks::UnlockedForGems() += [](DrawnObject&, int) { AppsFlyerEvents::OnChestOpenedWithGem(); }, true);

void AppsFlyerEvents::OnChestOpenedWithGem() {
    PENDING("a player's milestones aren't counted");
}
void AppsFlyerEvents::OnDragonPowerIncrease(int) {
    PENDING("a player's dragon power counts for no milestone");
}

} // namespace game
