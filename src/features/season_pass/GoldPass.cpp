// How the player comes to the gold pass.
#include "analytics/AppsFlyerEvents.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PackKind.h"
#include "ui/popups/PopupManager.h"

namespace game {

using Progress = RoyalPassProgressManager;

static bool CanUpgradeToGold() {
    return RoyalPassManager::IsSeasonRunning() && Progress::HasAnyProgress() && !Progress::HasGoldPass();
}
// Changes the record in memory and leaves the saving to the caller. The conditions are asked again
// here, since the season may have ended between the offer and the claim.
bool RoyalPassManager::UpgradeToGold() {
    if (!CanUpgradeToGold()) return false;
    Progress::Saved.m_hasGoldPass = true;
    return true;
}

void RoyalPassManager::WelcomeGoldPass() {
    // The gold pass must be in Saved by now: TryStartNextQuest passes HasGoldPass to
    // GetUnlockDate, and so may start a quest that was still closed without the pass. It leaves an
    // active quest alone.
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
    // Two steps, because the welcome sends events and opens a popup, which have to wait until the
    // pass is stored.
    return {.goods = {}, .claim = [] { RoyalPassManager::UpgradeToGold(); }, .given = OnBought};
}
static const PackKind s_goldPass({.applies = &PremiumCurrencyPackDefinition::IsRoyalPass,
                                  .storeType = "royal_pass",
                                  .hasOwnSuccessEvent = true,
                                  .contents = ContentsOfGoldPass});

void RoyalPassManager::BuyGoldPass() {
    // Without such a pack nothing is bought, and GoldPassPrice gives an empty text.
    if (const auto* pack = PremiumCurrencyPackDefinition::GetRoyalPass()) Billing::TryMakePurchase(*pack);
}
std::string RoyalPassManager::GoldPassPrice() {
    const auto* pack = PremiumCurrencyPackDefinition::GetRoyalPass();
    return pack ? pack->LocalizedCost : "";
}

} // namespace game
