#include "data/currencies/Currencies.h"
#include "engine/store/Files.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "tests/ServedGame.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// The test itself is the server. Each device is a program with a data folder of its own.
class TwoDevicesTest : public ServedGameTest {
protected:
    TwoDevicesTest() { platform::LocalServer::Address(); }

    template <class Play> void On(const std::string& device, Play play) {
        PlayEarlier([&] {
            const fs::path folder = DataFolder() / device;
            fs::create_directories(folder);
            if (!fs::exists(folder / "bundles"))
                fs::copy(DataFolder() / "bundles", folder / "bundles",
                         fs::copy_options::recursive | fs::copy_options::copy_symlinks);
            engine::Files::SetDataFolder(folder);
            OpenCamp();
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
        Game::Request_LoadWorldMap();
        ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::WorldMap; }));
        Run(1);
        Press("Cloud");
        Run(0.5f);
        Press("Facebook/SignIn");
        ASSERT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Press("Name");
        Type("Ada");
        Press("Password");
        Type("lovelace");
        Press("LocalSignInScreen/Frame/Buttons/SignIn");
    }
    bool IsCopied() {
        return Comes([] { return Cloud().IsActive() && !Cloud().IsBusy() && Cloud().LastSuccessfulSync(); });
    }
    void Confirm() {
        Run(1.2f); // red buttons wake late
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
        ASSERT_TRUE(Comes([&] { return IsSeen("ModalCloudSaveFound"); }));
        Run(0.5f);
        Picture("cloud-save-found.png");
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
