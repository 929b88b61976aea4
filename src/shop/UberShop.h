#pragma once

#include <string>

namespace game {

// The way into the shops.
class UberShop {
public:
    static void OpenShop(const std::string& breadcrumb); // from where, for analytics
    static bool IsAnyShopShowing();
    static void RefreshShop(); // counts anew what the player can buy; the shop's button shows it
};

} // namespace game
