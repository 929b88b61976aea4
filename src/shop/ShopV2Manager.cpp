#include "shop/ShopV2Manager.h"

#include "engine/base/Pending.h"

namespace game {

bool ShopV2Manager::IsEnabled() {
    PENDING("the shop with tabs");
    return false;
}
void ShopV2Manager::OpenShopV2(ShopV2_Tab_Behavior, bool) {}

} // namespace game
