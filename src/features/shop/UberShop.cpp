/*
 * Translates the game's simple requests for a shop into calls to ShopV2Manager, and connects shop,
 * board and currencies. OpenShop goes through OpenTab, which maps the tab and opens the window.
 * The board learns through hooks set at start whether a shop is open, and reports full storages
 * back. Parts of PopupFactory and Currencies are defined here, too, so that they reach the shop
 * and its button.
 */
#include "features/shop/UberShop.h"

#include "board/objects/BoardHooks.h"
#include "data/currencies/Currencies.h"
#include "features/shop/HUD_Button_UberShop.h"
#include "features/shop/ShopEvents.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/season/LegendaryShowcase.h"
#include "features/shop/window/Component_UGUI_ModalShopV2.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

static const bool s_shopBoard = [] {
    BoardHooks::IsShopOpen = UberShop::IsAnyShopShowing;
    BoardHooks::FoundStorageFull() += [](CurrencyID currency) {
        // Full stone storage is announced anywhere, full emblem storage only in a home area.
        if (currency == CurrencyID::Stone) HUD_Button_UberShop::ShowBricksBanner(true);
        if (currency == CurrencyID::Emblems && Game::InAHomeArea())
            HUD_Button_UberShop::ShowCoinsBanner(true);
    };
    return true;
}();

using Tab = ShopV2Manager::ShopV2_Tab_Behavior;

static Tab TabOf(ShopTabType tab) {
    switch (tab) {
    case ShopTabType::Zazo:
        return Tab::Zazo;
    case ShopTabType::Egg:
        return Tab::Egg;
    case ShopTabType::Chest:
        return Tab::Treasure;
    case ShopTabType::Build:
        return Tab::Build;
    case ShopTabType::Gem:
        return Tab::Gems;
    case ShopTabType::Boutique:
        return Tab::Boutique;
    // Undefined ends here: NUM_BEHAVIORS tells OpenShopV2 that no particular tab is wanted.
    default:
        return Tab::NUM_BEHAVIORS;
    }
}

void UberShop::OpenTab(ShopTabType tab, const std::string& breadcrumb) {
    ShopV2Manager::OpenShopV2(TabOf(tab), false, breadcrumb);
    // Comes after the window was asked for, and only under the older rules.
    if (!ShopV2Manager::IsEnabled()) CheckToShowLegendaryShowcase();
}
void UberShop::OpenShop(const std::string& breadcrumb) {
    OpenTab(ShopTabType::Undefined, breadcrumb);
}
void PopupFactory::OpenShop(const std::string& from) {
    UberShop::OpenShop(from);
    // Only the visit that the tutorial sends is reported to the funnel.
    if (from == "challenge_tutorial") ShopEvents::SendStoreFunnelEvent("shop", "storeOpen");
}
void PopupFactory::OpenEggShop(const std::string& from) {
    UberShop::OpenTab(ShopTabType::Egg, from);
}
void UberShop::CloseShop() {
    ShopV2Manager::CloseShopV2();
}

bool UberShop::IsAnyShopShowing() {
    // The second popup is known here by name only; while it is queued, the board's hook reports an
    // open shop as well.
    return PopupManager::IsInQueue<ModalShopV2Definition>() || PopupManager::IsInQueue("Modal_Premium_Shop");
}
void UberShop::RefreshShop() {
    HudFrame::Refresh();
}

static bool IsPlayingALevel() {
    // The place is asked first because CurrentLevel() can be null, as on the world map. A
    // completed level no longer counts as played.
    return Game::InLevelOrHome() && Game::CurrentLevel()->State() != LevelStateID::Complete;
}
void Currencies::UpdateShopPips() {
    if (IsPlayingALevel()) UberShop::RefreshShop();
}
void Currencies::UpdateShopBanners() {
    // Stricter than the hook above: here the stone banner, too, is shown only in a home area.
    if (!IsPlayingALevel() || !Game::InAHomeArea()) return;
    if (IsFull(CurrencyID::Emblems)) HUD_Button_UberShop::ShowCoinsBanner(true);
    if (IsFull(CurrencyID::Stone)) HUD_Button_UberShop::ShowBricksBanner(true);
}

} // namespace game
