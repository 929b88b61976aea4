#include "engine/base/Log.h"
#include "features/crm/CRMGifts.h"
#include "features/season_pass/RoyalPassManager.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

namespace game {

// Older versions kept a pass that came as a gift between two seasons in this setting, and the server counts
// it as given. So it comes with the next season for which the player has none.
static bool TryGiveWaitingPass() {
    constexpr const char* k_waiting = "GOLD_PASS_REDEEM_WAITING";
    IPersistencyService& settings = *VGServices::GetDB();
    if (!settings.GetBool(k_waiting)) return false;
    const bool isGiven = VGSaveLoad::InOneStep([] {
        return !GivenOnce::Has(k_waiting) && RoyalPassManager::UpgradeToGold() && GivenOnce::Claim(k_waiting);
    });
    if (GivenOnce::Has(k_waiting)) settings.SetBool(k_waiting, false, true);
    if (!isGiven) return false;
    engine::Log::Info("[Redeem] Waiting Gold Pass redeem is given");
    RoyalPassManager::WelcomeGoldPass();
    PopupManager::Show(CRMRedeemPictureDefinition::GoldPass());
    return true;
}
static const ArrivalPopup s_waitingPass({.turn = ArrivalTurn::ForYou,
                                         .order = 6,
                                         .places = {HudButtonInfo::InHomeCampLevel},
                                         .tryShow = TryGiveWaitingPass});

} // namespace game
