#include "shop/Billing.h"

#include "engine/base/Pending.h"
#include "ui/PopupFactory.h"

namespace game {

bool Billing::Ready() {
    PENDING("gems can't be bought");
    return false;
}

void Billing::HandleFailBillingNotReady(PopupAdditionMode mode) {
    PopupFactory::ShowGenericPurchaseFailed(true, mode);
}

} // namespace game
