#include "shop/PremiumShop.h"

#include "engine/base/Pending.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "ui/ModalGeneric1ButtonDefinition.h"
#include "ui/PopupManager.h"

namespace game {

void OpenPremiumShop() {
    constexpr const char* k_shop = "Modal_Premium_Shop";
    if (!Game::CanMakePurchase())
        return PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                                      "Script/Dialog_PurchaseFail_NoPurchaseMode_Title",
                                      "Script/Dialog_PurchaseFail_NoPurchaseMode_Body"),
                                  PopupAdditionMode::STACK);
    PENDING("gems can't be bought");
    if (engine::Template::Exists(k_shop) && !PopupManager::IsInQueue(k_shop))
        PopupManager::Show(k_shop, PopupAdditionMode::STACK);
}

} // namespace game
