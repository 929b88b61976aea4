// Coins and stone on the board go into the wallet when they are tapped.

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "data/Component_Stone.h"
#include "data/Currencies.h"
#include "data/views/Component_CurrencyBar.h"
#include "data/views/CurrencyHit.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "presentation/Flasher.h"
#include "presentation/FloatingText.h"
#include "presentation/Localization.h"
#include "shop/HUD_Button_UberShop.h"

namespace game {

// On its way already, it has been paid.
static bool CanCollect(const DrawnObject& pickup) {
    return !pickup.IsFlyingToUI() && !pickup.IsDying();
}

static void SayThatStorageIsFull(const DrawnObject& pickup, const char* term) {
    FloatingText::CreateInfoText(Localization::Translate(term), InfoTextColorID::Red, pickup);
}

static void FlyToBar(DrawnObject& pickup, CurrencyID currency) {
    FloatingText::CreateGainText(int(pickup.Strength()), pickup.DrawnObjectPosition(),
                                 "FloatingTextPro_Points");
    pickup.Deselect();
    engine::Object* icon = Component_CurrencyBar::IconOf(currency);
    if (!icon) {
        pickup.TrySetToSetToDying(DeathReasonID::ReachedTarget);
        return;
    }
    Flasher::FlashWhite(pickup.Root());
    pickup.TryFlyToUIAtScreenLocation(
        icon, [currency] { PlayCurrencyHit(Component_CurrencyBar::IconOf(currency), currency); });
}

static const bool s_coins = CustomCalls::OnObject("CustomCall_EmblemTapped", [](DrawnObject* coins) {
    if (!CanCollect(*coins)) return;
    if (Currencies::IsFull(CurrencyID::Emblems)) {
        if (Game::InAHomeArea()) HUD_Button_UberShop::ShowCoinsBanner(true);
        return SayThatStorageIsFull(*coins, "Script/Storage_CoinsFull");
    }
    Currencies::CollectItem(*coins, CurrencyID::Emblems);
    FlyToBar(*coins, CurrencyID::Emblems);
});
static const bool s_stone = CustomCalls::OnObject("CustomCall_StoneTapped", [](DrawnObject* stone) {
    if (!CanCollect(*stone)) return;
    if (Currencies::IsFull(CurrencyID::Stone)) {
        HUD_Button_UberShop::ShowBricksBanner(true);
        return SayThatStorageIsFull(*stone, "Script/Storage_StoneFull");
    }
    stone->Get<Component_Stone>()->Event_StoneHitUI();
    FlyToBar(*stone, CurrencyID::Stone);
});

} // namespace game
