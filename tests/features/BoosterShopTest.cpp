/*
 * Buys boosters with gems in the shop window and checks that the lives label follows the currency.
 * Both components are put on bare objects and called directly, without a tap.
 */
#include "features/events/competition/BoosterShop.h"

#include "assembly/StartUp.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "tests/GameTest.h"

namespace game {
namespace {

TEST_F(GameTest, BoostersAreSoldForGems) {
    Game::TutorialOn = false;
    StartUp("Level_Start_1");
    Run(1);
    // Exactly the price of one bundle: the bundle brings 5 bombs and leaves 0 gems, so the single
    // purchase after it must change nothing.
    Currencies::SetCurrencyAmount(CurrencyID::Premium, Currencies::k_PremiumCostBundleBomb, true);
    const int bombs = Currencies::GetCurrencyAmount(CurrencyID::Booster_Bomb);
    auto* shop = engine::Object::Create("Shop")->Add<Component_NGUI_Modal_BoosterShop>();
    shop->Show(VGBoosterType::BombSelected);
    shop->OnPurchaseBundleClicked();
    shop->OnPurchaseSingleClicked(); // nothing is left to pay with
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Booster_Bomb), bombs + 5);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), 0);

    auto* lives = engine::Object::Create("Lives")->Add<Currency_Lives>();
    // The label is attached by hand, as the object was created empty.
    lives->label = lives->Owner()->Add<engine::Label>();
    Currencies::SetCurrencyAmount(CurrencyID::Life, 3, true);
    Frames(2);
    EXPECT_EQ(lives->label->Text(), "3");
}

} // namespace
} // namespace game
