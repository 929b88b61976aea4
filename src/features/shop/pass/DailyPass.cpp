/*
 * Runs the pass that pays premium gems day by day, from one optional record that ShopSaveManager
 * holds. A purchase comes in through the claim of ContentsOfPass and a gift through CreditGift;
 * both add days first and then give today's gems. The HUD button goes through Collect instead.
 * Lost days are worked out from LastUpdatedTime, so the code that moves this time first settles
 * DaysLeftToCollect.
 */
#include "features/shop/pass/DailyPass.h"

#include "analytics/VGAnalyticsHelper.h"
#include "config/switches/DebugCommand.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/time/VGDate.h"
#include "engine/base/NumberText.h"
#include "features/shop/ShopSaveManager.h"
#include "features/shop/gems/PackKind.h"
#include "features/shop/pass/DailyPassDialogs.h"
#include "framework/events/SystemEventManager.h"
#include "save/engine/VGSaveLoad.h"
#include "ui/GuiManager.h"
#include "ui/hud/HUDButtonSpotManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using Pack = PremiumCurrencyPackDefinition;

static std::optional<SaveData_DailyPass>& PassRecord() {
    return ShopSaveManager::DailyPassRecord();
}
const SaveData_DailyPass* DailyPass::Instance() {
    return PassRecord() ? &*PassRecord() : nullptr;
}

// --- Days ---

// Each whole day that wasn't collected is lost, but for the one that is just running. That is stored only
// with what is collected or added: a clock that was wrong for a while takes nothing away.
static int DaysLeft(const SaveData_DailyPass& pass) {
    // With 10 days stored and the last update 4 days ago, 3 are missed and 7 are left. An update
    // today or yesterday misses none; the max keeps the -1 of today from adding a day.
    const int missed = std::max(0, Globals::DaysAgo(pass.LastUpdatedTime) - 1);
    return std::max(0, pass.DaysLeftToCollect - missed);
}

bool DailyPass::IsRunning() {
    return PassRecord() && DaysLeft(*PassRecord()) > 0;
}
bool DailyPass::HasGemsToCollectToday() {
    // Before the first collection LastCollectedTime says nothing, so the count is asked first; a
    // new pass can thus pay on the day it is bought.
    return IsRunning() &&
           !(PassRecord()->DaysCollected > 0 && Globals::IsToday(PassRecord()->LastCollectedTime));
}

bool DailyPass::TryGiveTodaysGems() {
    if (!HasGemsToCollectToday()) return false;
    SaveData_DailyPass& pass = *PassRecord();
    Currencies::Credit(CurrencyID::Premium, pass.GemsPerDay, EnumEconEarnType::DAILY);
    ++pass.DaysCollected;
    // DaysLeft has to run while LastUpdatedTime is still the old one, or the missed days would
    // come back. With 10 stored and 3 missed, 10 - 3 - 1 = 6 remain. It can't fall below 0, as the
    // pass is known to be running.
    pass.DaysLeftToCollect = DaysLeft(pass) - 1;
    pass.LastCollectedTime = pass.LastUpdatedTime = VGDate::UtcNow();
    return true;
}

void DailyPass::ShowCollected() {
    PopupManager::Show("ModalDailyPassCollect_UGUI", PopupAdditionMode::STACK);
}
void DailyPass::Collect() {
    // The dialog reads the stored record, so it opens only after the step has returned true.
    if (VGSaveLoad::InOneStep(TryGiveTodaysGems)) ShowCollected();
}

static const DebugCommand s_passForDevelopers[]{
    {"DailyPass: Debug_ClearDailyPass", [](const std::string&) { PassRecord().reset(); }},
    {"DailyPass: Debug_SetDaysLeft",
     [](const std::string& days) {
         // Text that isn't a number sets 1 day.
         if (PassRecord()) PassRecord()->DaysLeftToCollect = engine::ParseNumber<int>(days).value_or(1);
     }},
    {"DailyPass: Debug_SetTodayAsNotCollected", [](const std::string&) {
         // Moves only the time of collection. LastUpdatedTime stays, so no day is counted as
         // missed through this.
         if (PassRecord() && !DailyPass::HasGemsToCollectToday())
             PassRecord()->LastCollectedTime = VGDate::UtcNow() - engine::TimeSpan::FromDays(1);
     }}};

// --- How a player comes to it ---

void DailyPass::AddDays(const Pack& pack) {
    const engine::DateTime now = VGDate::UtcNow();
    // A pass that is used up is replaced, with new counts and the new pack's gems per day. One
    // that is still running keeps its record, and with it its old GemsPerDay.
    if (!IsRunning())
        PassRecord() =
            SaveData_DailyPass{.GemsPerDay = pack.NumberOfGems, .CreationTime = now, .LastUpdatedTime = now};
    SaveData_DailyPass& pass = *PassRecord();
    // Missed days are taken off before the time moves to now; the other way round they would be
    // given back.
    pass.DaysLeftToCollect = DaysLeft(pass);
    pass.LastUpdatedTime = now;
    constexpr int k_mostDays = 60;
    // A total of 14 and a pack of 30 stay below the limit, so 30 is added to both numbers. A total
    // of 30 and a pack of 30 reach 60: days left and total both become 60 and the collected count
    // 0, so the collect dialog's sum of missed days starts from 0 again.
    if (pass.TotalDaysStartedWith + pack.SubscriptionDays >= k_mostDays) {
        pass.DaysLeftToCollect = pass.TotalDaysStartedWith = k_mostDays;
        pass.DaysCollected = 0;
    } else {
        pass.DaysLeftToCollect += pack.SubscriptionDays;
        pass.TotalDaysStartedWith += pack.SubscriptionDays;
    }
    SystemEventManager::Instance().RaiseEvent(SystemEventType::DailyPassStatusChanged);
}

bool DailyPass::CreditGift() {
    // The gift is found by its length alone: the first definition with 30 days is taken.
    const auto pack = std::ranges::find(Pack::Definitions, 30, &Pack::SubscriptionDays);
    if (pack == Pack::Definitions.end()) {
        GuiManager::ErrorMessage("Trying to credit a Daily Gems Pack, but could not find the definition.");
        return false;
    }
    AddDays(*pack);
    // The result is not needed: if a running pass has already paid today, the gift just makes it
    // longer, and it still counts as credited.
    TryGiveTodaysGems();
    return true;
}

void DailyPass::AskToBuy(const Pack& pack) {
    PopupManager::Show(std::make_shared<ModalDailyPassConfimationDefinition>(pack), PopupAdditionMode::STACK);
}

// Splits the pack into goods that are handed over now and days that the claim adds. The claim
// holds its own copy of the pack, so it doesn't depend on the caller's reference when it runs
// later.
static PackContents ContentsOfPass(const Pack& pack) {
    Goods bonus = PackKind::CatalogueContentsOf(pack).goods;
    bonus.currencies.clear(); // they come day by day
    return {.goods = std::move(bonus),
            .claim =
                [pack] {
                    DailyPass::AddDays(pack);
                    // Comes after AddDays, which makes sure that there is a record to give from.
                    DailyPass::TryGiveTodaysGems();
                },
            .given = DailyPass::ShowCollected};
}
static const PackKind
    s_dailyPass({.applies = &Pack::IsSubscription, .storeType = "iap", .contents = ContentsOfPass});

// Built in a lambda that is called at once, so that the shared spot's description can be completed
// before the button takes it.
static const HudButton s_dailyGemsButton([] {
    HudButtonInfo info = HUDButtonSpotManager::Describe(HUDButtonSharedSpotIDs::DailyGems, "hud/DailyGems",
                                                        DailyPass::HasGemsToCollectToday);
    info.badge = [] { return HudBadge{.isReady = true}; }; // it only stands there while gems wait
    info.clicked = [] {
        VGAnalyticsHelper::SendUIEvent_Revised("DailyGem");
        DailyPass::Collect();
    };
    return info;
}());

} // namespace game
