/*
 * Fills the shop window: which tabs it has, which one opens first, and what is shown and reported
 * as the player moves between them. Tab ids are the shop's tab behaviours cast to int, with
 * k_noTab for none, and are cast back wherever a tab needs its own treatment. The last tab without
 * gems is kept in a static, so it outlives the window and guides the next opening. Closing the
 * window hands the basket over to the board, and each tick may make a visible egg or chest jiggle.
 */
#include "features/shop/window/Component_UGUI_ModalShopV2.h"

#include "analytics/CurrentScreen.h"
#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/PlayEvents.h"
#include "config/HCConsts.h"
#include "data/Globals.h"
#include "data/time/Timer.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/catalogue/TimedShopManager.h"
#include "features/shop/season/VGBoutiqueManager.h"
#include "features/shop/window/ShopShelfLayout.h"
#include "features/shop/window/ShopV2_ItemView.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

using View = Component_UGUI_ModalShopV2;

REGISTER_COMPONENT(Component_UGUI_ModalShopV2)

static constexpr int k_noTab = ShopWindowDefinition::k_noTab;
static int s_lastShopTab = k_noTab; // for the next time that the shop opens

// NUM_BEHAVIORS stands for no particular wish, and FirstTab then chooses.
ModalShopV2Definition::ModalShopV2Definition(Tab tab, bool fromCannotAfford, std::string breadcrumb)
    : ShopWindowDefinition("ModalShopV2", tab == Tab::NUM_BEHAVIORS ? k_noTab : int(tab), fromCannotAfford),
      AnalyticsBreadcrumb(std::move(breadcrumb)) {}

std::vector<SaveData_BoughtItem> View::ThingsInBasket() const {
    return ShopV2Manager::Basket(Game::CurrentLevelId());
}

void View::Begin() {
    VGBoutiqueManager::Prepare(); // one that has opened since the player came home sells all of its things
    ShopV2Manager::BeginFirstVisit();
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    VGAnalyticsHelper::TrySendCurrentUseEventCollection();
}
// The basket is emptied onto the board when the player leaves the shop, not when a question covers it.
void View::OnClosed() {
    // The screen is named here by hand, while a mere change of tab reports the active screen's
    // name.
    TellThatGemsWereLeft(OpenTab(), Game::InWorld() ? "map" : "in_game");
    // The gems tab isn't remembered, so after a visit there the next opening returns to the tab
    // kept before it.
    if (!SellsGems(OpenTab())) s_lastShopTab = OpenTab();
    // The basket has to be checked before the flush below, which empties it.
    if (Game::InAHomeArea() && !ThingsInBasket().empty())
        VGCloudSaveLogging::AddBreadcrumb("CloseShopClicked");
    ShopV2Manager::FlushPurchasedItemBasket(Game::CurrentLevelId());
    VGAnalyticsHelper::SendMemoryStatsEvent("shop_opened", false);
}

// --- Tabs ---

static const char* IconOfTab(View::Tab tab) {
    switch (tab) {
    case View::Tab::Egg:
        return "icon_egg";
    case View::Tab::Treasure:
        return "chest_2";
    case View::Tab::Gems:
        return "icon_gem";
    case View::Tab::Zazo:
        return "icon_gift";
    case View::Tab::Boutique:
        return "icon_boutique";
    default:
        return "icon_build";
    }
}
std::vector<ShopTab> View::TabsHere() const {
    std::vector<ShopTab> tabs;
    // Only the boutique has a downloaded picture. The others pass null and have just their named
    // icon.
    for (const ShopV2Manager::ShopV2TabData& tab : ShopV2Manager::TabsHere())
        tabs.push_back({.id = int(tab.Behavior),
                        .term = "Dialogs/" + tab.Id,
                        .icon = IconOfTab(tab.Behavior),
                        .picture = tab.Behavior == Tab::Boutique ? VGBoutiqueManager::Icon() : nullptr,
                        .statsName = tab.StatsName});
    return tabs;
}

// Gems are sold on a tab like others: whoever wants some taps their number.
int View::FirstTab(int wanted) const {
    // A wanted tab wins if it can open. After it come Zazo with something left to buy, the last
    // tab, Treasure in events and challenges, and finally the first tab with a badge.
    if (wanted != k_noTab && ShopV2Manager::CanOpen(Tab(wanted))) return wanted;
    if (ShopV2Manager::CanOpen(Tab::Zazo) && !TimedShopManager::HasPurchasedAll()) return int(Tab::Zazo);
    // Zazo as the last tab can reach this line only when it is closed or all bought, so it isn't
    // returned to.
    const bool isSoldOut = Tab(s_lastShopTab) == Tab::Zazo;
    if (s_lastShopTab != k_noTab && !isSoldOut && ShopV2Manager::CanOpen(Tab(s_lastShopTab)))
        return s_lastShopTab;
    const Level* level = Game::CurrentLevel();
    const bool isRaceOrEvent = level && (level->Data->IsEventLevel() || level->Data->IsChallenge);
    if (isRaceOrEvent && ShopV2Manager::CanOpen(Tab::Treasure)) return int(Tab::Treasure);
    // Keeps the first tab that can open as a fallback while the loop looks for a badge. If three
    // tabs can open and only the third has a badge, the third is chosen; with no badges it is the
    // first. If none can open, the result is k_noTab.
    int first = k_noTab;
    for (const auto& tab : ShopV2Manager::TabsHere()) {
        if (!ShopV2Manager::CanOpen(tab.Behavior)) continue;
        if (ShopV2Manager::GetBadgeCountForTab(tab.Behavior) > 0) return int(tab.Behavior);
        if (first == k_noTab) first = int(tab.Behavior);
    }
    return first;
}

// Asking may show something to the player: a closed gem store explains itself, while other closed
// tabs just refuse.
bool View::TryOpen(int tab) const {
    const bool isOpen = ShopV2Manager::CanOpen(Tab(tab));
    if (!isOpen && SellsGems(tab)) ExplainClosedStore(); // what others sold is over
    return isOpen;
}

static const char* StoreTypeOf(View::Tab tab) {
    switch (tab) {
    case View::Tab::Egg:
        return "egg_shop";
    case View::Tab::Treasure:
        return HCConsts::STORE_TYPE__SHOP;
    case View::Tab::Gems:
        return HCConsts::STORE_TYPE__IAP;
    case View::Tab::Build:
        return HCConsts::STORE_TYPE__BUILD;
    case View::Tab::Zazo:
        return HCConsts::STORE_TYPE__ZAZO;
    default:
        return HCConsts::STORE_TYPE__BOUTIQUE;
    }
}

// Statistics know the older shop by other names.
static void TellTab(const ShopTab& tab) {
    // The return ends the function, so a tab is told under either the new names or the old ones,
    // not both.
    if (ShopV2Manager::IsEnabled()) return VGAnalyticsHelper::SendUIEvent("ShopV2", tab.statsName);
    const View::Tab behavior = View::Tab(tab.id);
    VGAnalyticsHelper::SendUIEvent_Revised(behavior == View::Tab::Treasure ? "Chest"
                                           : behavior == View::Tab::Gems   ? "Premium"
                                                                           : engine::EnumName(behavior),
                                           "UberShop");
}

void View::OnOpened(const ShopTab& tab) {
    TellTab(tab);
    const Tab behavior = Tab(tab.id);
    // The breadcrumb is taken out of the definition on the first opened tab, whichever it is. It
    // therefore reaches the boutique's event only if the window opens there; coming from another
    // tab is told as "shop_tab". The definition is const here, so this field has to be mutable.
    const std::string breadcrumb =
        std::exchange(static_cast<const ModalShopV2Definition&>(*m_definition).AnalyticsBreadcrumb, "");
    ShopEvents::SendStoreFunnelEvent(StoreTypeOf(behavior), HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN,
                                     nullptr, {}, VGAnalyticsHelper::GetActiveScreenName());
    if (behavior == Tab::Gems) VGAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Visible");
    if (behavior == Tab::Zazo) ShopEvents::SendZazoShopEvent(ZazoShopType::Visible);
    if (behavior == Tab::Boutique)
        ShopEvents::SendBoutiqueEvent(breadcrumb.empty() ? "shop_tab" : breadcrumb);
}
// Shared by leaving the tab and closing the window, so both end a visit to the gems with the same
// pair of events. For other tabs it does nothing.
void View::TellThatGemsWereLeft(int tab, const std::string& screen) const {
    if (!SellsGems(tab)) return;
    VGAnalyticsHelper::SendUIEvent("PremiumCurrencyMenu", "Hidden");
    ShopEvents::SendStoreFunnelEvent(HCConsts::STORE_TYPE__IAP,
                                     HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE, nullptr, {}, screen);
}
void View::OnLeft(int tab) {
    TellThatGemsWereLeft(tab, VGAnalyticsHelper::GetActiveScreenName());
}

// --- The shelf ---

ShopShelfLayout View::LayoutOf(int tab, engine::Vec2 panel) const {
    return {panel, Tab(tab), PinnedOn(tab) != nullptr};
}

std::string View::WhatZazoSays() const {
    // No time left, or less than none, gives the finished text, so the countdown never shows zero
    // or a negative span.
    const engine::TimeSpan left = TimedShopManager::TimeUntilNewThings();
    return left <= engine::TimeSpan()
               ? Localization::Translate("Dialogs/ShopV2_ZazoShop_TimerComplete_Label")
               : Localization::Translate("Dialogs/ShopV2_ZazoShop_TimerInProgress_Label",
                                         Timer::GetDisplayString(left, 2));
}
void View::ShowMore() {
    const bool isBoutique = Tab(OpenTab()) == Tab::Boutique;
    UIUtils::SafeSetActive(BoutiqueTime, isBoutique);
    // Covers a boutique that ends while its tab is open. It stands before the check for the clock,
    // so the event is raised even in a window without one.
    if (isBoutique && !VGBoutiqueManager::IsActive())
        SystemEventManager::Instance().RaiseEvent(SystemEventType::BoutiqueUiExpired);
    if (!BoutiqueTime || !isBoutique) return;
    const ShopShelfLayout layout = LayoutOf(OpenTab(), engine::RectTransform::Of(Panel)->Size());
    layout.Put(*BoutiqueTime->Owner(), layout.clock);
    // The function itself is handed over, not its present result, so the clock can ask again as
    // time passes.
    BoutiqueTime->Show(&VGBoutiqueManager::SecondsLeft, true,
                       Localization::Translate("Script/Boutique_Closes_In", "\n{0}"));
}

// Now and then one of the eggs or chests wants to be noticed.
void View::JiggleOne() {
    // Zero means no time has been set yet. The first call only sets one, so nothing jiggles the
    // moment the shop opens.
    const bool isFirst = m_nextJiggle == 0;
    // The next time is set before the tab is checked, so turns that fall on other tabs are skipped
    // and don't pile up. At 100, the next turn comes somewhere from 105 to about 167.
    m_nextJiggle = engine::Time::Now() + Globals::Random(5, 67);
    if (isFirst || (Tab(OpenTab()) != Tab::Egg && Tab(OpenTab()) != Tab::Treasure)) return;
    // Only elements in view are candidates, and those that aren't item views are passed over. The
    // list may end up empty, and then there is nothing to draw from.
    std::vector<ShopV2_ItemView*> seen;
    for (VGScrollViewElement* view : List->GetVisibleElements())
        if (List->VisibilityOf(*view) >= ViewportVisibility::InViewport)
            if (auto* item = view->As<ShopV2_ItemView>()) seen.push_back(item);
    if (!seen.empty()) Globals::RandomElement(seen)->Jiggle();
}
void View::Tick() {
    ShopWindow::Tick();
    // While the window isn't showing, a due jiggle waits and comes on the first tick after it
    // shows again.
    if (IsShowing() && engine::Time::Now() >= m_nextJiggle) JiggleOne();
}

} // namespace game
