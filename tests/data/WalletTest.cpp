#include "data/currencies/ChaliceTestManager.h"
#include "engine/base/Clock.h"
#include "framework/events/SystemEventManager.h"
#include "framework/services/ServiceLocator.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "tests/data/WalletFixture.h"

using engine::TimeSpan;
using engine::Clock::Advance;

namespace game {
namespace {

struct WalletTest : WalletFixture {
    static RenewableCurrencyManager& Renewables() { return RenewableCurrencyManager::Instance(); }
};

TEST_F(WalletTest, CreditsStopAtTheCap) {
    Set(CurrencyID::Emblems, 97, 100);
    EXPECT_EQ(Currencies::Credit(CurrencyID::Emblems, 5), 2);
    EXPECT_EQ(Amount(CurrencyID::Emblems), 100);
    EXPECT_EQ(Currencies::Credit(CurrencyID::Emblems, 5), 5);

    Set(CurrencyID::Premium, 97, 100);
    EXPECT_EQ(Currencies::Credit(CurrencyID::Premium, 5), 0);
    EXPECT_EQ(Amount(CurrencyID::Premium), 102);
    EXPECT_EQ(Currencies::GetCurrencyCapWithBoost(CurrencyID::Premium), 102);
}

TEST_F(WalletTest, ChargesNeverGoBelowZeroNorGiveAnything) {
    Set(CurrencyID::Premium, 10, 100);
    Currencies::Charge(CurrencyID::Premium, -50);
    EXPECT_EQ(Amount(CurrencyID::Premium), 10);
    Currencies::Charge(CurrencyID::Premium, 50);
    EXPECT_EQ(Amount(CurrencyID::Premium), 0);
    Game::NoPurchaseModeOn = true;
    EXPECT_FALSE(Currencies::CanAfford(CurrencyID::Premium, 0));
    EXPECT_TRUE(Currencies::CanAfford(CurrencyID::Energy, 1));
}

TEST_F(WalletTest, ASmallerCapCutsTheAmountButNeverTheBaseStorage) {
    const int base = Globals::CurrencyBaseStorageAmounts[CurrencyID::Emblems];
    Currencies::UpdateCurrencyCap(CurrencyID::Emblems, 100);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, base + 60, false);
    EXPECT_EQ(Currencies::UpdateCurrencyCap(CurrencyID::Emblems, -500), 60);
    EXPECT_EQ(Amount(CurrencyID::Emblems), base);
    EXPECT_EQ(Currencies::GetCurrencyCapWithBoost(CurrencyID::Emblems), base);
}

TEST_F(WalletTest, ChangesAreToldInTheNextFrame) {
    Frames(2);
    std::vector<CurrencyID> changed;
    SystemEventManager::Instance().Subscribe(SystemEventType::CurrencyChanged, [&](const SystemEvent& event) {
        changed.push_back(*event.DataAs<CurrencyID>());
    });
    Currencies::Credit(CurrencyID::Stone, 1);
    Frames();
    EXPECT_TRUE(changed.empty());
    Frames();
    EXPECT_EQ(changed, std::vector{CurrencyID::Stone});
}

TEST_F(WalletTest, EnergyComesBackWithTime) {
    EXPECT_EQ(Amount(CurrencyID::Energy),
              Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy) + 8); // a new player
    Currencies::_k_energyEveryNSeconds = 300;
    Set(CurrencyID::Energy, 2, 10);
    Currencies::s_nextEnergyTime = TimeStamp(-10);
    Currencies::UpdateEnergyFromAppointment();
    EXPECT_EQ(Amount(CurrencyID::Energy), 3);
    EXPECT_EQ(Currencies::s_nextEnergyTime->SecondsLeft(), 290);
    Advance(TimeSpan::FromSeconds(290 + 3 * 300 + 10));
    Currencies::UpdateEnergyFromAppointment();
    EXPECT_EQ(Amount(CurrencyID::Energy), 7);
    Advance(TimeSpan::FromDays(400));
    Currencies::UpdateEnergyFromAppointment();
    EXPECT_EQ(Amount(CurrencyID::Energy), 10);
}

TEST_F(WalletTest, AnExperimentChangesEnergyAtTheNextStart) {
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IPersistencyService>(
        std::make_shared<PersistencyService>(std::make_shared<PlayerPrefsAdapter>())));
    ChaliceTestManager::SetChaliceData("no object");
    EXPECT_FALSE(ChaliceTestManager::HasChaliceData());
    ChaliceTestManager::SetChaliceData(
        {{"chaliceCap", 12}, {"chaliceCostByLevelId", {{"Level_2", 3}, {"Level_3", "much"}}}});
    StartWallet();
    EXPECT_EQ(Currencies::GetCurrencyCapWithBoost(CurrencyID::Energy), 12);
    EXPECT_EQ(Currencies::_k_energyEveryNSeconds, 180);
    EXPECT_EQ(ChaliceTestManager::GetChaliceCostForLevel("Level_2", 1), 3);
    EXPECT_EQ(ChaliceTestManager::GetChaliceCostForLevel("Level_3", 1), 1);
}

TEST_F(WalletTest, RenewableCurrenciesGrowToTheirSoftCap) {
    constexpr CurrencyID energy = CurrencyID::DragonMission_Energy; // 1 every 600 s, up to 5; at most 10
    const auto pass = [&](double seconds) {
        Advance(TimeSpan::FromSeconds(seconds));
        Frames();
        Renewables().Update();
    };
    EXPECT_EQ(Amount(energy), 5);
    pass(6000);
    EXPECT_EQ(Amount(energy), 5);

    Currencies::Charge(energy, 3);
    Frames(2); // told to the manager, which starts the clock
    pass(100);
    EXPECT_EQ(Renewables().GetSecondsUntilFull(energy), 1700);
    EXPECT_EQ(Renewables().GetRefillGemCost(energy), 15);
    pass(1400);
    EXPECT_EQ(Amount(energy), 4);
    EXPECT_EQ(Renewables().GetSecondsUntilNextRenew(energy), 600);

    EXPECT_EQ(Currencies::Credit(energy, 8), 2);
    EXPECT_EQ(Amount(energy), 10);
    pass(6000);
    EXPECT_EQ(Amount(energy), 10);
}

TEST_F(WalletTest, SummerTimeAndAClockThatWasAheadChangeNoWait) {
    constexpr CurrencyID energy = CurrencyID::DragonMission_Energy;
    Currencies::Charge(energy, 1);
    Frames(2);
    engine::Clock::SetLocalOffset(TimeSpan::FromSeconds(3600));
    Renewables().Update();
    EXPECT_EQ(Renewables().GetSecondsUntilNextRenew(energy), 600);
    Advance(TimeSpan::FromDays(-365));
    Renewables().Update();
    EXPECT_EQ(Renewables().GetSecondsUntilNextRenew(energy), 600);
}

TEST_F(WalletTest, ARenewableCurrencyIsGrantedOnceAndComesBackFromTheSave) {
    constexpr CurrencyID energy = CurrencyID::DragonMission_Energy;
    Currencies::Charge(energy, 3);
    Frames(2);
    Currencies::Charge(energy, 1); // saved in the frame in which it changes
    const SaveData_RenewableCurrencies saved = Renewables().GetSaveDataObject();
    for (int reload = 0; reload < 2; ++reload) {
        Renewables().OnLoad(saved);
        EXPECT_EQ(Amount(energy), 1);
        EXPECT_EQ(Currencies::GetCurrencyCapWithBoost(energy), 5);
    }
}

TEST_F(WalletTest, ARefillForGemsIsChargedOnce) {
    constexpr CurrencyID energy = CurrencyID::DragonMission_Energy;
    Set(CurrencyID::Premium, 100, 100);
    Currencies::Charge(energy, 2);
    Frames(2);
    Renewables().TryPurchaseCurrencyRefill(energy);
    EXPECT_EQ(Amount(energy), 5);
    EXPECT_EQ(Amount(CurrencyID::Premium), 90);
    Renewables().TryPurchaseCurrencyRefill(energy);
    EXPECT_EQ(Amount(CurrencyID::Premium), 90);
}

} // namespace
} // namespace game
