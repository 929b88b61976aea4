#include "data/currencies/Currencies.h"
#include "engine/store/Files.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

class TwoDevicesTest : public TwoGamesTest {
protected:
    // Begins on the world map.
    template <class Play> void On(const std::string& device, Play play) {
        As(device, [&] {
            Game::TutorialOn = false;
            ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel || Game::InWorld(); }));
            if (!Game::InWorld()) Game::Request_LoadWorldMap();
            ASSERT_TRUE(Comes([] { return Game::InWorld(); }));
            PopupManager::CloseAll();
            ConnectBackend();
            Run(1);
            play();
        });
    }

    static VGCloudSaveManager& Cloud() { return VGCloudSaveManager::Instance(); }
    static int Coins() { return Currencies::GetCurrencyAmount(CurrencyID::Emblems); }
    static void EarnCoins(int count) {
        Currencies::Credit(CurrencyID::Emblems, count);
        VGSaveLoad::SavePlayerData();
    }

    void SignIn() {
        Press("Cloud");
        Run(0.5f);
        Press("Facebook/SignIn");
        ASSERT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Frames(5);
        TypeAccount("Ada", "lovelace");
    }
    bool IsCopied() {
        return Comes([] { return Cloud().IsActive() && !Cloud().IsBusy() && !Cloud().HasPending(); });
    }
    void Confirm() {
        Run(2.5f); // red buttons wake late
        Press("BT_GreenButtonPressed");
        Run(0.5f);
    }
    void FindOtherGame() {
        SignIn();
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take"); }));
        Run(0.5f);
    }
    void AskForCopy() {
        FindOtherGame();
        Press("Cloud/Take");
        Confirm();
    }
    void AskToReplaceCopy() {
        FindOtherGame();
        Press("Here/Keep");
        Run(1);
        Press("Replace");
    }
    bool GoesOnWith(int coins) {
        return Comes([=] { return Coins() == coins && Game::InWorld() && Cloud().IsActive(); });
    }
    // The player hears of it, and both games are as they were.
    void ExpectFailure(int coins) {
        EXPECT_TRUE(Comes([] { return !Cloud().IsBusy() && PopupManager::CurrentDialog(); }));
        EXPECT_FALSE(Cloud().IsActive());
        EXPECT_EQ(Coins(), coins);
        PopupManager::CloseAll();
        Run(1);
    }

    static constexpr int k_allTries = 3;
};

TEST_F(TwoDevicesTest, TheGameGoesOnElsewhere) {
    constexpr int k_coins = 234;
    On("phone", [&] {
        EarnCoins(k_coins - 1 - Coins());
        LevelDataManager::Find("Level_Grasslands_1")->MaxStarsAchieved = 3;
        SignIn();
        ASSERT_TRUE(IsCopied());
        EarnCoins(1); // it plays on
        ASSERT_TRUE(IsCopied());
    });
    On("laptop", [&] {
        AskForCopy();
        Confirm();
        EXPECT_TRUE(GoesOnWith(k_coins));
    });
    On("laptop", [&] { EXPECT_TRUE(GoesOnWith(k_coins)); });
}

TEST_F(TwoDevicesTest, NothingIsLostWhereverTheLineIsCut) {
    constexpr int k_old = 111, k_new = 222;
    On("phone", [&] {
        EarnCoins(k_old - Coins());
        Cut("/backend/event", k_allTries);
        SignIn();
        ExpectFailure(k_old);
        SignIn();
        ASSERT_TRUE(IsCopied());
    });
    On("laptop", [&] { // takes the copy's place
        EarnCoins(k_new - Coins());
        AskToReplaceCopy();
        Cut("/social/rpc/hijack_facebook_link", k_allTries);
        Confirm();
        ExpectFailure(k_new);
        AskToReplaceCopy();
        Run(2.5f);
        Press("BT_GreenButtonPressed");
        ASSERT_TRUE(Comes([] { return Cloud().IsActive(); }));
    }); // and is killed before anything has gone up
    On("laptop", [&] {
        EXPECT_TRUE(IsCopied());
        EarnCoins(1);
        Cut("/backend/event", k_allTries);
        EarnCoins(-1);
        EXPECT_TRUE(IsCopied());
    });
    On("phone", [&] { // was left behind, with its own game
        EXPECT_TRUE(Comes([] { return !Cloud().IsActive() && !Cloud().IsBusy(); }));
        EXPECT_EQ(Coins(), k_old);
        AskForCopy();
        Cut("/social/rpc/set_as_secondary_device", k_allTries);
        Confirm();
        ExpectFailure(k_old);
        AskForCopy();
        Confirm();
        EXPECT_TRUE(GoesOnWith(k_new));
    });
}

} // namespace
} // namespace game
