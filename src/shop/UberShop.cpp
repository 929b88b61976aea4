#include "shop/UberShop.h"

#include "engine/base/Pending.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

void UberShop::OpenShop(const std::string&) {
    PENDING("the shop");
    PopupFactory::ShowStillBeingBuilt();
}

void PopupFactory::OpenShop(const std::string& from) {
    UberShop::OpenShop(from);
}

bool UberShop::IsAnyShopShowing() {
    return PopupManager::IsInQueue("Modal_Premium_Shop");
}
void UberShop::RefreshShop() {
    PENDING("the shop, whose button says how much can be bought");
}

} // namespace game
