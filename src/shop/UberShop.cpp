#include "shop/UberShop.h"

#include "board/objects/BoardHooks.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Pending.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "shop/HUD_Button_UberShop.h"
#include "ui/popups/PopupFactory.h"
#include "ui/popups/PopupManager.h"

namespace game {

static const bool s_shopBoard = [] {
    BoardHooks::IsShopOpen = UberShop::IsAnyShopShowing;
    BoardHooks::FoundStorageFull() += [](CurrencyID currency) {
        if (currency == CurrencyID::Stone) HUD_Button_UberShop::ShowBricksBanner(true);
        if (currency == CurrencyID::Emblems && Game::InAHomeArea()) HUD_Button_UberShop::ShowCoinsBanner(true);
    };
    return true;
}();

void UberShop::OpenShop(const std::string&) {
    PENDING("the shop");
    PopupFactory::ShowStillBeingBuilt();
}

void PopupFactory::OpenShop(const std::string& from) {
    UberShop::OpenShop(from);
}

bool UberShop::IsAnyShopShowing() {
    return PopupManager::IsInQueue("Modal_Premium_Shop");
}
void UberShop::RefreshShop() {
    PENDING("the shop, whose button says how much can be bought");
}

static bool IsPlayingALevel() {
    return Game::InLevelOrHome() && Game::CurrentLevel()->State() != LevelStateID::Complete;
}
void Currencies::UpdateShopPips() {
    if (IsPlayingALevel()) UberShop::RefreshShop();
}
void Currencies::UpdateShopBanners() {
    if (!IsPlayingALevel() || !Game::InAHomeArea()) return;
    if (IsFull(CurrencyID::Emblems)) HUD_Button_UberShop::ShowCoinsBanner(true);
    if (IsFull(CurrencyID::Stone)) HUD_Button_UberShop::ShowBricksBanner(true);
}

} // namespace game
