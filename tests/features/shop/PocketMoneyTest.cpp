/*
 * Checks the local store while it takes pocket money: its window, the payments for packs and the
 * weekly allowance. The constructor switches the store to taking money, and AskFor starts a
 * purchase and stops at the open window, where each test decides how to go on. The allowance
 * itself is tested on bare PocketMoney objects with times made up for it.
 */
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "platform/store/LocalStore.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/CampShopping.h"
#include "texts/Localization.h"

namespace game {
namespace {

using Pack = PremiumCurrencyPackDefinition;

struct PocketMoneyTest : CampShopping {
    PocketMoneyTest() { platform::LocalStore::TakesMoney = true; }

    static int Gems() { return int(Currencies::GetCurrencyAmount(CurrencyID::Premium)); }
    void AskFor(const char* pack) {
        Billing::TryMakePurchase(*Pack::GetDefinitionById(pack));
        Run(0.3f);
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_TRUE(IsSeen("LocalStoreWindow"));
    }
};

TEST_F(PocketMoneyTest, BuysWhatThePlayerAgreesToAndCanPay) {
    PlayEarlier([&] {
        OpenCamp();
        const int gems = Gems();
        AskFor("gems_2");
        EXPECT_EQ(TextOf("LocalStoreWindow/Frame/Body/Money"), "You have  500.  250 more come in 7 days.");
        Picture("store_window.png");
        Run(61); // nobody hurries him
        Press("LocalStoreWindow/Frame/Buttons/Cancel");
        Run(0.5f);
        // Cancelling is no failure, so no message may follow.
        EXPECT_FALSE(IsSeen("Header"));
        EXPECT_EQ(Gems(), gems);

        AskFor("gems_2");
        Press("LocalStoreWindow/Frame/Buttons/Buy");
        Run(0.5f);
        EXPECT_EQ(Gems(), gems + 160);
    });
    // The earlier purchase took 499 of the 500, which leaves 1.
    OpenCamp();
    AskFor("gems_2");
    // 498 are missing and 250 come each week. One payment isn't enough, two are, hence 14 days.
    EXPECT_EQ(TextOf("LocalStoreWindow/Frame/Body/Money"),
              "You have  1. The missing  498 will be here in 14 days.");
    EXPECT_FALSE(IsSeen("LocalStoreWindow/Frame/Buttons/Buy"));
    PressKey(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("LocalStoreWindow"));
}

TEST_F(PocketMoneyTest, TheSecondClickOnBuyAsksForNothingElse) {
    KnowAnswers(DataFolder(), {"hc_shop_v2"});
    OpenCamp();
    ShopV2Manager::OpenShopV2(ShopV2Manager::ShopV2_Tab_Behavior::Gems, false, "");
    Run(1);
    AskFor("gems_1");
    const Vec2 buy = PlaceOf("LocalStoreWindow/Frame/Buttons/Buy"); // over the card of another pack
    // The first tap buys and closes the window; the second lands on the card beneath it and must
    // not open the window for that pack.
    for (int click = 0; click < 2; ++click) {
        Tap(buy);
        Run(0.15f);
    }
    EXPECT_FALSE(IsSeen("LocalStoreWindow"));
}

TEST_F(PocketMoneyTest, ComesWeeklyWhateverTheClockDoes) {
    constexpr std::int64_t k_day = 86400, k_start = 1'800'000'000;
    platform::PocketMoney money;
    money.PayOut(k_start);
    // The first call pays 500 and each full week adds 250. Day 30 has passed the paydays 14, 21
    // and 28, so 750 becomes 1500 and day 35 is next, 5 days on. Going back to day 2 keeps that
    // payday, 33 days away. Before the first start the week is counted anew, but nothing is gained
    // in the end: day 42 finds 500 + 6 * 250 = 2000, as if the clock had never moved.
    const struct {
        std::int64_t day, amount, daysToNext;
    } moments[] = {
        {6, 500, 1},    {7, 750, 7},    {30, 1500, 5}, {2, 1500, 33},
        {34, 1500, 1},  {35, 1750, 7}, // then the clock is set back for a while, to before the first start
        {-70, 1750, 7}, {-63, 2000, 7}, {42, 2000, 7}, {49, 2250, 7}};
    for (const auto& [day, amount, daysToNext] : moments) {
        money.PayOut(k_start + day * k_day);
        EXPECT_EQ(money.amount, amount) << "day " << day;
        EXPECT_EQ(money.DaysUntil(0, k_start + day * k_day), daysToNext) << "day " << day;
    }

    platform::PocketMoney ofWrongClock; // it was ahead at first
    // The decades after the first call must not be paid for, nor the 15 days that are taken back
    // again.
    for (const std::int64_t now : {std::int64_t(5), k_start + 15 * k_day, k_start}) ofWrongClock.PayOut(now);
    EXPECT_EQ(ofWrongClock.amount, 500);
    EXPECT_EQ(ofWrongClock.DaysUntil(0, k_start), 7);
    for (const int day : {7, 14, 15, 22}) ofWrongClock.PayOut(k_start + day * k_day);
    // 500 + 3 * 250, for the paydays 7, 14 and 21. Day 15, where the clock had once stood, brings
    // nothing extra.
    EXPECT_EQ(ofWrongClock.amount, 1250);
}

TEST_F(PocketMoneyTest, EveryPackHasAPriceAndANameInThePlayersLanguage) {
    OpenCamp();
    for (const Pack& pack : Pack::Definitions) {
        EXPECT_NE(pack.LocalizedCost, "???") << pack.PackID;
        EXPECT_EQ(pack.LocalizedProductName.find('/'), std::string::npos) << pack.LocalizedProductName;
    }
    // A copy, to compare with after the language has changed. The definition is looked up again
    // below, as its texts follow the language.
    const std::string english = Pack::GetDefinitionById("gems_1")->LocalizedProductName;
    Localization::SetCurrentLanguageCode("ru");
    EXPECT_NE(Pack::GetDefinitionById("gems_1")->LocalizedProductName, english);
}

} // namespace
} // namespace game
