/*
 * Fills the dragon house's shop window: it tells the ShopWindow base which tabs there are, what
 * lies on them and how they are laid out, and adds filters for the player's own things. The chosen
 * set and chain stand in the static Menu::Filter, which narrows what GetVisibleItems returns, so
 * shelf, filter rows and layout follow the same choice. A new choice is written there first, and
 * then the tab is shown anew. Opening clears what the last visit left, while closing reports the
 * visit and flushes the basket.
 */
#include "features/dragon_house/Component_UGUI_ModalDragonHouse.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/discovery/ChainSetDefinition.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "config/HCConsts.h"
#include "data/time/Timer.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseInventoryUI.h"
#include "features/dragon_house/HouseGoods.h"
#include "features/dragon_house/HouseStorage.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "features/shop/window/ShopShelfLayout.h"
#include "game/Game.h"
#include "levels/LevelEvents.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

namespace game {

using View = Component_UGUI_ModalDragonHouse;
using Menu = DragonHouseMenu_Manager;

REGISTER_COMPONENT(Component_UGUI_ModalDragonHouse)

static View::Tab s_lastHouseTab = View::Tab::Inventory; // for the next time that the menu opens

std::vector<SaveData_BoughtItem> View::ThingsInBasket() const {
    return HouseStorage::BasketItems();
}

// The player's own things are no store.
static void TellStoreStep(View::Tab tab, const std::string& step, const std::string& details = {}) {
    if (tab == View::Tab::Inventory) return;
    // The shop's name is built from the tab's: DailyDeals is sent as "dh_dailydeals".
    PurchaseEvents::SendStoreFunnelIAPEvent("dh_" + engine::ToLower(engine::EnumName(tab)), step, nullptr, {},
                                            details, {}, "in_dh");
}

void View::Begin() {
    DragonHouseDailyDeals::CheckRefreshItems();
    // The filter and the list of bought boxes are static, so without this a new visit would start
    // with the old choice and report old boxes again.
    Menu::Filter = {};
    DragonHouseMenu_GachaItemData::BoughtBoxes.clear();
}
void View::OnClosed() {
    OnLeft(OpenTab());
    // OnLeft has just sent this event if the inventory was open. Sending it here for the other
    // tabs alone makes it one "close" for each closing of the window.
    if (Tab(OpenTab()) != Tab::Inventory) VGAnalyticsHelper::SendDragonHouseInventoryEvent("close");
    const auto& boxes = DragonHouseMenu_GachaItemData::BoughtBoxes;
    if (!boxes.empty()) VGAnalyticsHelper::SendDragonHouseGachaEvent(boxes);
    HouseStorage::FlushBasket();
}

// --- Tabs ---

std::vector<ShopTab> View::TabsHere() const {
    // The tabs are returned in this order. The enum's number serves as the id, which is why the
    // other methods can cast an id straight back to Tab.
    static constexpr std::pair<Tab, const char*> k_icons[]{{Tab::Inventory, "dh_sofa"},
                                                           {Tab::Gacha, "dh_gacha_2"},
                                                           {Tab::DailyDeals, "icon_gift"},
                                                           {Tab::Shop, "icon_dust"},
                                                           {Tab::IAP, "icon_gem"}};
    std::vector<ShopTab> tabs;
    for (const auto& [tab, icon] : k_icons)
        tabs.push_back({.id = int(tab),
                        .term = "Dialogs/" + engine::EnumName(tab),
                        .icon = icon,
                        .statsName = "DH_" + engine::EnumName(tab)});
    return tabs;
}

// A wanted tab wins if TryOpen lets it, and a refusal has then already shown its popup. Otherwise
// the last tab is taken, except that sold-out deals give way: with DailyDeals remembered and all
// of them bought, the answer is Shop.
int View::FirstTab(int wanted) const {
    if (wanted != ShopWindowDefinition::k_noTab && TryOpen(wanted)) return wanted;
    const bool hasDeals = !DragonHouseDailyDeals::HasPurchasedAll();
    return int(s_lastHouseTab == Tab::DailyDeals && !hasDeals ? Tab::Shop : s_lastHouseTab);
}
bool View::TryOpen(int tab) const {
    // The gem tab alone can be refused; it needs both the right to buy and a store that is ready.
    if (Tab(tab) != Tab::IAP || (Game::CanMakePurchase() && Billing::Ready())) return true;
    // The comma runs the explanation first and then returns false.
    if (!Game::CanMakePurchase()) return ExplainClosedStore(), false;
    // Purchases are allowed here, but the store isn't ready, so this counts as a failed step in
    // the funnel.
    TellStoreStep(Tab::IAP, HCConsts::STORE_FUNNEL_EVENT_TYPE__FAIL, "not_ready_store");
    PopupFactory::ShowGenericPurchaseFailed(true, PopupAdditionMode::STACK);
    return false;
}

// Reports the tab just opened. OnLeft sends the counterparts for the inventory, the gems and the
// store funnel, so an event added to one of the two may need its partner in the other.
void View::OnOpened(const ShopTab& tab) {
    const Tab opened = Tab(tab.id);
    s_lastHouseTab = opened;
    VGAnalyticsHelper::SendUIEvent_Revised(engine::ToLower(engine::EnumName(opened)), "in_dh");
    if (opened == Tab::Inventory) {
        VGAnalyticsHelper::SendDragonHouseInventoryEvent("open");
        VGAnalyticsHelper::SendDragonHouseItemList();
    }
    TellStoreStep(opened, HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_OPEN);
    if (SellsGems(tab.id)) VGAnalyticsHelper::SendUIEvent("DH_PremiumCurrencyMenu", "Visible");
    if (opened == Tab::DailyDeals)
        VGAnalyticsHelper::SendDragonHouseDailyDealsEvent(
            VGAnalyticsHelper::DragonHouseShopEventType::Visible);
}
void View::OnLeft(int tab) {
    if (Tab(tab) == Tab::Inventory) VGAnalyticsHelper::SendDragonHouseInventoryEvent("close");
    if (SellsGems(tab)) VGAnalyticsHelper::SendUIEvent("DH_PremiumCurrencyMenu", "Hidden");
    TellStoreStep(Tab(tab), HCConsts::STORE_FUNNEL_EVENT_TYPE__STORE_CLOSE);
}

// --- The shelves ---

std::string View::GetScrollViewElement(const VGScrollViewElementData& data) {
    // A cast to a pointer gives null when the item is of another kind, so the kinds are tried in
    // turn and the rest is left to the base class.
    return dynamic_cast<const DragonHouseMenu_GachaItemData*>(&data) ? "DragonHouse_Surprise"
           : dynamic_cast<const DragonHouseMenu_InventoryItemData*>(&data)
               ? "DragonHouse_Thing"
               : ShopWindow::GetScrollViewElement(data);
}

// The gift that the three deals lead to.
ShopWindow::Item View::PinnedOn(int tab) const {
    // Null on the other tabs and when no gift is among the deals. LayoutOf asks this too, to know
    // whether a pinned item needs room.
    for (const Item& item : ItemsOn(tab))
        if (Tab(tab) == Tab::DailyDeals && item->IsGift()) return item;
    return nullptr;
}

ShopShelfLayout View::LayoutOf(int tab, engine::Vec2 panel) const {
    using Like = ShopV2Manager::ShopV2_Tab_Behavior;
    const Tab open = Tab(tab);
    ShopShelfLayout layout(panel,
                           open == Tab::IAP          ? Like::Gems
                           : open == Tab::DailyDeals ? Like::Zazo
                                                     : Like::Treasure,
                           PinnedOn(tab) != nullptr);
    if (open == Tab::Gacha && layout.isWide) {
        layout.card = {370, 486};
        layout.lines = 1;
    } else if (open == Tab::Gacha) {
        layout.card = {314, 486};
    } else if (open == Tab::Inventory) {
        // Without a chosen set there is one row of filters, with one there is a second for its
        // chains. So with a set the list starts 112 lower and loses 112 + 68 = 180 of its height,
        // without one 60 and 128.
        const float filters = Menu::Filter.SelectedSetId.empty() ? 60 : 112, below = 68;
        layout.card = {142, 176};
        layout.runsSideways = false;
        // As many cards side by side as fit, each taking 142 + 20 = 162: a width of 700 gives 4. A
        // list narrower than one card still gets 1.
        layout.lines = std::max(1, int(layout.list.width / (layout.card.x + 20)));
        layout.list.y += filters;
        layout.list.height -= filters + below;
    }
    return layout;
}

std::string View::WhatZazoSays() const {
    using engine::FormatText;
    // Asked before the timer, so sold-out deals are announced even while time remains.
    if (DragonHouseDailyDeals::HasPurchasedAll()) return Localization::Translate("House/Deals_Over");
    const std::int64_t left = DragonHouseDailyDeals::GetSecondsRemaining();
    return left <= 0 ? Localization::Translate("Dialogs/ShopV2_ZazoShop_TimerComplete_Label")
                     : Localization::Translate(
                           "Dialogs/ShopV2_ZazoShop_TimerInProgress_Label",
                           Timer::GetDisplayString(engine::TimeSpan::FromSeconds(double(left)), 2));
}

// --- The player's own things ---

void View::ShowMore() {
    UIUtils::SafeSetActive(ZazoAsleep.Get(), DragonHouseDailyDeals::HasPurchasedAll());
    const bool isOwn = Tab(OpenTab()) == Tab::Inventory;
    // Must be read before the next line switches the filters on. The rows are built when they come
    // into view, not again at each refresh.
    const bool wasShown = Filters && Filters->IsActive();
    UIUtils::SafeSetActive(Filters.Get(), isOwn);
    UIUtils::SafeSetActive(_infoEmpty.Get(), isOwn && ItemsOn(OpenTab()).empty());
    if (!isOwn) return;
    UIUtils::SafeSetText(LimitText, std::to_string(HouseStorage::TotalInventoryCount()) + "/" +
                                        std::to_string(HouseStorage::TotalInventoryLimit()));
    if (!wasShown) ShowFilters();
}

static void AddFilter(engine::Object& row, const std::string& term, bool isChosen,
                      std::function<void()> chosen) {
    auto* toggle = engine::Template::Create("DragonHouse_Filter", &row)->Get<engine::Toggle>();
    UIUtils::SafeSetText(toggle->label, Localization::Translate(term));
    // Set before the handler is attached, so showing the present choice can't count as making one.
    toggle->ShowOn(isChosen);
    toggle->changed += [chosen = std::move(chosen)](bool isOn) {
        // A toggle that goes off reports a change as well, and that must choose nothing.
        if (isOn) chosen();
    };
}
// Tries out a filter by putting it in place of the player's, counting what would be visible, and
// putting the old one back. An empty chain stands for the whole set.
static bool HasThings(const std::string& setId, const std::string& chainId) {
    const Menu::InventoryFilter shown = std::exchange(Menu::Filter, {setId, chainId});
    const bool hasThings = !Menu::GetVisibleItems(View::Tab::Inventory).empty();
    Menu::Filter = shown;
    return hasThings;
}

// Only what the player has can be chosen: first a set, then a chain of it.
void View::ShowFilters() {
    // These are references to the live filter, not copies. HasThings changes it for a moment but
    // restores it before they are compared again.
    const auto& [chosenSet, chosenChain] = Menu::Filter;
    for (engine::Object* row : {Sets.Get(), Chains.Get()}) row->DestroyChildren();
    AddFilter(*Sets, "Obj/Set/DH/All/Name", chosenSet.empty(), [this] { OnSelectSet(""); });
    for (const ChainSetDefinition* set :
         DiscoveryChain::FindChainSetsWithTag(ChainSetDefinition::DragonHouseInventoryTag)) {
        if (!HasThings(set->SetId, "")) continue;
        AddFilter(*Sets, set->LocIdName, chosenSet == set->SetId,
                  [this, id = set->SetId] { OnSelectSet(id); });
        // The chain row belongs to the chosen set, so the other sets stop here; with no set chosen
        // it stays empty.
        if (chosenSet != set->SetId) continue;
        AddFilter(*Chains, "Obj/Chain/All", chosenChain.empty(), [this] { OnSelectChain(""); });
        for (const DiscoveryChain* chain : DiscoveryChain::FindChainsWithSet(set))
            if (HasThings(set->SetId, chain->ChainId))
                AddFilter(*Chains, chain->ChainId, chosenChain == chain->ChainId,
                          [this, id = chain->ChainId] { OnSelectChain(id); });
    }
}
void View::BT_SeeAll() {
    Hide();
    DragonHouseInventoryUI::Open();
}
// The old chain belonged to the old set, so it is dropped. The rows are rebuilt here because
// ShowMore leaves them alone while they are in view.
void View::OnSelectSet(const std::string& setId) {
    Menu::Filter = {setId, ""};
    ShowFilters();
    ShowTabAnew();
}
// The set stays as it is, and with it both rows of filters, so the shelf alone is shown anew.
void View::OnSelectChain(const std::string& chainId) {
    Menu::Filter.SelectedChainId = chainId;
    ShowTabAnew();
}

} // namespace game
