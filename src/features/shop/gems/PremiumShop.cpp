#include "features/shop/gems/PremiumShop.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/HCConsts.h"
#include "data/currencies/Currencies.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "game/Game.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupFactory.h"

namespace game {

void OpenPremiumShop(bool fromCannotAfford) {
    constexpr const char* k_gemMenu = "Modal_Premium_Shop";
    if (!Game::CanMakePurchase())
        return PopupFactory::ShowMessage("Script/Dialog_PurchaseFail_NoPurchaseMode_Title",
                                         "Script/Dialog_PurchaseFail_NoPurchaseMode_Body");
    if (!Billing::Ready()) return Billing::HandleFailBillingNotReady(PopupAdditionMode::STACK);
    if (Game::InADragonHouseArea()) return OpenGemsOfDragonHouse(fromCannotAfford);
    if (ShopV2Manager::IsEnabled())
        return ShopV2Manager::OpenShopV2(ShopV2Manager::ShopV2_Tab_Behavior::Gems, fromCannotAfford);
    if (!PopupManager::IsInQueue(k_gemMenu)) PopupManager::Show(k_gemMenu, PopupAdditionMode::STACK);
}

void Currencies::OpenGemShop() {
    VGAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Purchase");
    PurchaseEvents::SendStoreFunnelIAPEvent(HCConsts::STORE_TYPE__IAP,
                                            HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN, nullptr);
    OpenPremiumShop();
}
void Currencies::ShowNotEnoughPremiumCurrency() {
    if (!Game::CanMakePurchase())
        PopupFactory::ShowGenericPurchaseDisabled(true, PopupAdditionMode::STACK);
    else if (Game::InADragonHouseArea() || ShopV2Manager::IsEnabled())
        OpenPremiumShop(true);
    else
        PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                               "Script/Dialog_NotEnoughGems_Title", "Script/Dialog_NotEnoughGems_Body",
                               "Script/Button_Hail", true, [] { OpenPremiumShop(true); }),
                           PopupAdditionMode::STACK);
}

} // namespace game
