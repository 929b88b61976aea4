// Taps on the wallet that shows over the dragon missions.
#include "data/views/UGUI_CurrencyWidget.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/currencies/EconomyEvents.h"
#include "data/currencies/RenewableCurrencyManager.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"
#include "features/shop/gems/PremiumShop.h"

namespace game {

void DragonMissionsManager::OfferEnergy() {
    // The callback gets the cost and only reports it. It captures nothing, so it can run after
    // this method has returned.
    RenewableCurrencyManager::Instance().ShowRefillCurrencyPopup(
        CurrencyID::DragonMission_Energy, {}, [](int cost) {
            VGAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::DM_REFILL_ENERGY,
                                                  "dragon_missions_hub", {.itemIID = 0}, cost);
        });
}

void UGUI_CurrencyWidget::BT_OnGemWidgetTapped() {
    // With the mission map open, an active FTUE swallows the tap, so the shop doesn't open in the
    // middle of it. Elsewhere the FTUE makes no difference.
    if (DragonMissionsWorldMapManager::IsOpen && DragonMissionsManager::IsFTUEActive()) return;
    // The screen name comes from the missions, so it is asked for only while their map is open.
    if (DragonMissionsWorldMapManager::IsOpen)
        VGAnalyticsHelper::SendUIEvent(DragonMissionsManager::GetActiveDMScreen(), "gems");
    OpenPremiumShop();
}

void UGUI_CurrencyWidget::BT_OnDragonMissionEnergyWidgetTapped() {
    VGAnalyticsHelper::SendUIEvent(DragonMissionsManager::GetActiveDMScreen(), "energy_info");
    DragonMissionsManager::OfferEnergy();
}

} // namespace game
