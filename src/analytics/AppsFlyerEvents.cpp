#include "analytics/AppsFlyerEvents.h"

#include "engine/base/Pending.h"

namespace game {

void AppsFlyerEvents::OnChestOpenedWithGem() {
    PENDING("a player's milestones aren't counted");
}
void AppsFlyerEvents::OnDragonPowerIncrease(int) {
    PENDING("a player's dragon power counts for no milestone");
}

} // namespace game
