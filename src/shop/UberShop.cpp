#include "shop/UberShop.h"

#include "engine/base/Pending.h"

namespace game {

void UberShop::RefreshShop() {
    PENDING("the shop, whose button says how much can be bought");
}

} // namespace game
