#include "shop/DailyPass.h"

#include "engine/base/Pending.h"
#include "shop/gems/PackKind.h"

namespace game {

static const PackKind s_dailyPass({.applies = &PremiumCurrencyPackDefinition::IsSubscription,
                                   .storeType = "iap"}); // not sold before its gems can come every day

bool DailyPass::HasGemsToCollectToday() {
    PENDING("the daily gems");
    return false;
}

} // namespace game
