/*
 * Receives changes of dragon power and marks their handling as pending.
 */
#include "config/crm/VGCRMOfferHelper.h"

#include "engine/base/Pending.h"

namespace game {

void VGCRMOfferHelper::OnDragonPowerChanged(int, int) {
    PENDING("no offers are made to single players");
}

} // namespace game
