// How the player comes to the gold pass.
#include "analytics/AppsFlyerEvents.h"
#include "engine/base/Log.h"
#include "features/crm/CRMGifts.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PackKind.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Progress = RoyalPassProgressManager;

static bool CanUpgradeToGold() {
    return RoyalPassManager::IsSeasonRunning() && Progress::HasAnyProgress() && !Progress::HasGoldPass();
}
bool RoyalPassManager::UpgradeToGold() {
    if (!CanUpgradeToGold()) return false;
    Progress::Saved.m_hasGoldPass = true;
    return true;
}

void RoyalPassManager::WelcomeGoldPass() {
    Progress::TryStartNextQuest(); // quests open sooner
    AppsFlyerEvents::OnPurchaseSeasonPass();
    SeasonEvents::SendPassPurchase();
}

static void OnBought() {
    RoyalPassManager::WelcomeGoldPass();
    PopupManager::Show("ModalGoldPassActivated", PopupAdditionMode::STACK);
}

// Bought between two seasons, it waits in the store for the next one.
static PackContents ContentsOfGoldPass(const PremiumCurrencyPackDefinition&) {
    if (!CanUpgradeToGold()) return {};
    return {.goods = {}, .claim = [] { RoyalPassManager::UpgradeToGold(); }, .given = OnBought};
}
static const PackKind s_goldPass({.applies = &PremiumCurrencyPackDefinition::IsRoyalPass,
                                  .storeType = "royal_pass",
                                  .hasOwnSuccessEvent = true,
                                  .contents = ContentsOfGoldPass});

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
                                         .order = 5,
                                         .places = {HudButtonInfo::InHomeCampLevel},
                                         .tryShow = TryGiveWaitingPass});

void RoyalPassManager::BuyGoldPass() {
    if (const auto* pack = PremiumCurrencyPackDefinition::GetRoyalPass()) Billing::TryMakePurchase(*pack);
}
std::string RoyalPassManager::GoldPassPrice() {
    const auto* pack = PremiumCurrencyPackDefinition::GetRoyalPass();
    return pack ? pack->LocalizedCost : "";
}

} // namespace game
