// Coins and stone on the board go into the wallet when they are tapped.

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "data/Currencies.h"
#include "data/Globals.h"
#include "data/views/Component_CurrencyBar.h"
#include "data/views/CurrencyHit.h"
#include "presentation/FloatingText.h"
#include "presentation/Localization.h"

namespace game {

static void Collect(DrawnObject* pickup, CurrencyID currency, const char* fullTerm) {
    if (Currencies::IsFull(currency)) {
        FloatingText::CreateInfoText(Localization::Translate(fullTerm), InfoTextColorID::Red, *pickup);
        return;
    }
    const int worth = int(pickup->Strength());
    pickup->Deselect();
    if (!pickup->TrySetToSetToDying(DeathReasonID::ReachedTarget)) return; // it has been collected already
    const int overflow = Currencies::Credit(currency, worth, EnumEconEarnType::COLLECT, pickup);
    FloatingText::CreateGainText(worth, pickup->DrawnObjectPosition(), "FloatingTextPro_Points");
    PlayCurrencyHit(Component_CurrencyBar::IconOf(currency), currency);
    if (overflow >= 1) Globals::HandleCurrencyRemainderCreation(currency, float(overflow), false);
}

static const bool s_coins = CustomCalls::OnObject("CustomCall_EmblemTapped", [](DrawnObject* coins) {
    Collect(coins, CurrencyID::Emblems, "Script/Storage_CoinsFull");
});
static const bool s_stone = CustomCalls::OnObject("CustomCall_StoneTapped", [](DrawnObject* stone) {
    Collect(stone, CurrencyID::Stone, "Script/Storage_StoneFull");
});

} // namespace game
