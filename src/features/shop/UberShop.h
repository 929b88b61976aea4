#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

ENUM(ShopTabType, int, Zazo = 0, Egg, Chest, Build, Gem, Boutique, Undefined = 999)

// The way into the shop for those who needn't know more of it.
class UberShop {
public:
    static void OpenShop(const std::string& breadcrumb); // from where, for analytics
    static void OpenTab(ShopTabType tab, const std::string& breadcrumb);
    static void CloseShop();
    static bool IsAnyShopShowing();
    static inline bool (*IsOpenInEvent)() = [] { return false; }; // the live events answer
    static void RefreshShop();                                    // the shop's button says anew what there is
};

} // namespace game
