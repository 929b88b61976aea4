#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "tests/HeardEvents.h"
#include "tests/data/WalletFixture.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace game {
namespace {

struct CurrencyViewsTest : WalletFixture {
    static void ShowWallet() {
        engine::Template::Create("hud/Frame");
        HudFrame::ShowFor(UIPanelManager::State::InNormalLevel);
    }
};

TEST_F(CurrencyViewsTest, ABarCountsTowardsTheWallet) {
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, true);
    ShowWallet();
    Frames();
    const auto shown = [&] { return TextOf("Coins/Number"); };
    const auto count = [&](int frames) {
        std::vector<std::string> texts;
        for (int i = 0; i < frames; ++i) {
            Frames();
            texts.push_back(shown());
        }
        return texts;
    };
    EXPECT_EQ(shown(), "0");
    Currencies::Credit(CurrencyID::Emblems, 100);
    EXPECT_THAT(count(4), ElementsAre("4", "7", "10", "13"));
    Run(2);
    EXPECT_EQ(shown(), "100");
    Currencies::Charge(CurrencyID::Emblems, 100);
    EXPECT_THAT(count(8), ElementsAre("50", "25", "13", "7", "4", "2", "1", "0"));
}

TEST_F(CurrencyViewsTest, EnergyComesWhileItsCountdownIsOnTheScreen) {
    Currencies::SetCurrencyAmount(CurrencyID::Energy, 3, false);
    Currencies::s_nextEnergyTime = TimeStamp(3);
    ShowWallet();
    Frames();
    EXPECT_EQ(TextOf("Energy/Next"), "3s");
    Run(4.5f);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Energy), 4);
    EXPECT_EQ(TextOf("Energy/Next"), "3m");
}

TEST_F(CurrencyViewsTest, EnergyComesBackWhileTheMachineSleeps) {
    Set(CurrencyID::Energy, 1, 10);
    Currencies::s_nextEnergyTime = TimeStamp(20);
    ShowWallet();
    Frames();
    engine::Clock::Advance(engine::TimeSpan::FromSeconds(8 * 3600));
    Currencies::ShowRefillEnergyDialog(); // nothing is missing any more
    EXPECT_EQ(Amount(CurrencyID::Energy), 10);
    Run(1.5f);
    EXPECT_EQ(TextOf("Energy/Next"), "") << "a full wallet waits for nothing";
}

TEST_F(CurrencyViewsTest, AClockThatWasAheadHoldsNoEnergyBack) {
    Set(CurrencyID::Energy, 1, 10);
    Currencies::s_nextEnergyTime = TimeStamp(300'000'000);
    ShowWallet();
    Frames();
    EXPECT_EQ(Currencies::s_nextEnergyTime->SecondsLeft(), Currencies::k_energyEveryNSeconds());
}

TEST_F(CurrencyViewsTest, EnergyIsRefilledForGems) {
    UIPanelManager::CreateIfNotExists();
    Set(CurrencyID::Energy, 3, 10);
    Set(CurrencyID::Premium, 100, 100);
    ShowWallet();
    Frames();
    Press("Energy");
    Run(0.5f);
    EXPECT_EQ(TextOf("Amount/Count"), "3 / 10");
    Picture("chalices.png");
    Press("Refill");
    Run(0.5f);
    Picture("refill.png");
    Press("Confirm");
    Run(0.5f);
    EXPECT_EQ(Amount(CurrencyID::Energy), 10);
    EXPECT_EQ(Amount(CurrencyID::Premium), 93);
}

TEST_F(CurrencyViewsTest, AVideoForEnergyCountsAsDeclinedHoweverItsOfferCloses) {
    UIPanelManager::CreateIfNotExists();
    const HeardEvents heard;
    int watched = 0;
    const auto offer = [&] {
        PopupManager::Show(
            ModalDialogDefinition::Create("ModalEarnChaliceWithVideo")->SetCallbacks([&] { ++watched; }, {}),
            PopupAdditionMode::STACK);
        Run(0.5f);
    };
    offer();
    PressKey(engine::Key::Escape);
    Run(0.5f);
    offer();
    Press("Later");
    Run(0.5f);
    EXPECT_EQ(watched, 0);
    offer();
    Press("Watch");
    Run(0.5f);
    EXPECT_EQ(watched, 1);
    EXPECT_THAT(heard.With("step"), testing::EndsWith("rewarded_funnel:cancel rewarded_funnel:cancel "));
}

TEST_F(CurrencyViewsTest, MissionEnergyIsRefilledForGemsThatThePlayerHas) {
    UIPanelManager::CreateIfNotExists();
    constexpr CurrencyID energy = CurrencyID::DragonMission_Energy;
    Currencies::Charge(energy, 3);
    Frames(3);
    int paid = 0;
    const auto refill = [&] {
        RenewableCurrencyManager::Instance().ShowRefillCurrencyPopup(energy, {},
                                                                     [&](int gems) { paid += gems; });
        Run(0.5f);
        EXPECT_EQ(TextOf("Pay"), "15");
        Press("Pay");
        Run(0.5f);
    };
    Set(CurrencyID::Premium, 10, 10);
    refill();
    EXPECT_EQ(Amount(energy), 2);
    EXPECT_EQ(paid, 0);
    EXPECT_EQ(TextOf("Header"), "Not enough gems");
    Press("BT_ConfirmButtonPressed");
    Run(0.5f);

    Set(CurrencyID::Premium, 20, 20);
    refill();
    EXPECT_EQ(Amount(energy), 5);
    EXPECT_EQ(paid, 15);
}

} // namespace
} // namespace game
