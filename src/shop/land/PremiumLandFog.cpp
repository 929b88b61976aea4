// Fog in the camp that lifts for money.
#include "levels/fog/Component_FogArea.h"

#include "levels/GameActionHandler.h"
#include "shop/ShopSaveManager.h"
#include "shop/land/PremiumLandPopupDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

static const char* StoreID(GameActionTypeID land) {
    return land == GameActionTypeID::PremiumLand    ? "premium_land"
           : land == GameActionTypeID::PremiumLand2 ? "premium_land_2"
                                                    : "premium_land_3";
}
bool Component_FogArea::WasBought(GameActionTypeID land) {
    return land == GameActionTypeID::PremiumLand    ? ShopSaveManager::DidPurchasePremiumLand()
           : land == GameActionTypeID::PremiumLand2 ? ShopSaveManager::DidPurchasePremiumLand2()
                                                    : ShopSaveManager::DidPurchasePremiumLand3();
}
void Component_FogArea::OfferLand(GameActionTypeID land, bool goalsAreMet) {
    PopupManager::Show(std::make_shared<PremiumLandPopupDefinition>(goalsAreMet, StoreID(land)),
                       PopupAdditionMode::STACK);
}

} // namespace game
