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
        return Comes([] { return Cloud().IsActive() && !Cloud().IsBusy() && Cloud().LastSuccessfulSync(); });
    }
    void Confirm() {
        Run(2.5f); // red buttons wake late
        Press("BT_GreenButtonPressed");
        Run(0.5f);
    }
};

TEST_F(TwoDevicesTest, TheGameGoesOnElsewhere) {
    int coins = 0;
    On("a", [&] {
        EarnCoins(77);
        LevelDataManager::Find("Level_Grasslands_1")->MaxStarsAchieved = 3;
        SignIn();
        ASSERT_TRUE(IsCopied());
        Run(1);
        EarnCoins(1); // while it plays on
        ASSERT_TRUE(IsCopied());
        engine::Files::Write(DataFolder() / "coins", std::to_string(Coins()));
    });
    coins = std::stoi(engine::Files::Read(DataFolder() / "coins"));
    On("b", [&] {
        ASSERT_NE(Coins(), coins);
        SignIn();
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take"); }));
        Run(0.5f);
        Press("Cloud/Take");
        Confirm();
        Confirm();
        ASSERT_TRUE(Comes([&] { return Coins() == coins && Game::GameState() == GameStateID::WorldMap; }));
        EXPECT_TRUE(Cloud().IsActive());
    });
    On("b", [&] { EXPECT_EQ(Coins(), coins); });
}

} // namespace
} // namespace game
