#include "ui/hud/HUDButtonSpotManager.h"

#include "ads/HUD_Button_Ad.h"
#include "board/objects/discovery/HUD_Button_Discovery.h"
#include "engine/object/Register.h"
#include "shop/DailyPass.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(HUDButtonSpotManager)

HUDButtonSharedSpotIDs HUDButtonSpotManager::FirstThatApplies() {
    if (DailyPass::HasGemsToCollectToday()) return HUDButtonSharedSpotIDs::DailyGems;
    if (HUD_Button_Ad::WantsToShow()) return HUDButtonSharedSpotIDs::Ad;
    if (HUD_Button_Discovery::WantsToShow()) return HUDButtonSharedSpotIDs::Discovery;
    return HUDButtonSharedSpotIDs::None;
}

void HUDButtonSpotManager::UpdateButtonVisibility() {
    Show(FirstThatApplies());
}

void HUDButtonSpotManager::Show(HUDButtonSharedSpotIDs shown) {
    UIUtils::SafeSetActive(DailyPassButtonObj, shown == HUDButtonSharedSpotIDs::DailyGems);
    UIUtils::SafeSetActive(AdButtonObj, shown == HUDButtonSharedSpotIDs::Ad);
    UIUtils::SafeSetActive(DiscoveryButtonObj, shown == HUDButtonSharedSpotIDs::Discovery);
}

} // namespace game
