#include "analytics/AppsFlyerEvents.h"

#include "engine/base/Pending.h"

namespace game {

void AppsFlyerEvents::OnChestOpenedWithGem() {
    PENDING("a player's milestones aren't counted");
}

} // namespace game
