#include "shop/DailyPass.h"

#include "engine/base/Pending.h"

namespace game {

bool DailyPass::HasGemsToCollectToday() {
    PENDING("the daily gems");
    return false;
}

} // namespace game
