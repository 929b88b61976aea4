#include "data/currencies/Currencies.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"
#include "features/cloud_save/VGCloudSaveManager.h"
#include "game/HalcyraAppConfig.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "platform/server/ServerSession.h"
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

    // The answer to the request of that number gets lost; or, instead of hearing it, the game is killed.
    enum class Mishap { Cut, Kill };
    void Spoil(int number, Mishap mishap) const {
        engine::SetWebRoute(
            platform::LocalServer::Address() + "/",
            [=, asked = 0, note = Note()](engine::WebRequest request, engine::WebSend send,
                                          engine::WebAnswer onAnswer) mutable {
                const bool matters = request.url.find("/backend/") != std::string::npos ||
                                     request.url.find("/social/") != std::string::npos;
                if (matters && asked++ == number)
                    onAnswer = [=, url = request.url](const engine::WebResponse&) {
                        engine::Files::Write(note, url);
                        if (mishap == Mishap::Kill) Kill();
                        onAnswer({.isNetworkFailure = true, .isCut = true, .error = "The answer got lost"});
                    };
                platform::ServerSession::Send(std::move(request), std::move(send), std::move(onAnswer));
            });
    }
    std::filesystem::path Note() const { return DataFolder() / "spoilt"; }

    // Signs in and answers all questions, until the player hears what came of it.
    void Choose(bool takesCopy) {
        const auto hasEnded = [] {
            return !Cloud().IsBusy() && (Cloud().IsActive() || PopupManager::CurrentDialog());
        };
        PopupManager::CloseAll();
        Run(1);
        SignIn();
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take") || hasEnded(); }));
        if (!IsSeen("Cloud/Take")) return;
        Run(0.5f);
        Press(takesCopy ? "Cloud/Take" : "Here/Keep");
        if (takesCopy) {
            Confirm();
        } else {
            Run(1);
            Press("Replace");
        }
        Run(2.5f);
        Press("BT_GreenButtonPressed");
        EXPECT_TRUE(Comes(hasEnded));
    }

    // Two devices choose in turn. What was said about one game must hold, and the other stays until then.
    void LoseNothingAtAnyRequest(bool takesCopy) {
        int copied = 300, own = 0;
        On("phone", [&] {
            EarnCoins(copied - Coins());
            SignIn();
            ASSERT_TRUE(IsCopied());
        });
        const auto begin = [&](int number, Mishap mishap) {
            ASSERT_TRUE(Comes([] { return !Cloud().IsActive() && !Cloud().IsBusy(); }));
            EarnCoins(own - Coins());
            Spoil(number, mishap);
            Choose(takesCopy);
        };
        const auto finish = [&] {
            if (!Cloud().IsActive()) {
                EXPECT_EQ(Coins(), own);
                Choose(takesCopy);
            }
            EXPECT_TRUE(GoesOnWith(takesCopy ? copied : own));
            EXPECT_TRUE(IsCopied());
        };
        bool goesOn = true;
        for (int number = 0; goesOn && !HasFailure(); ++number) {
            goesOn = false;
            for (const Mishap mishap : {Mishap::Kill, Mishap::Cut}) {
                ++own;
                const std::string device = mishap == Mishap::Kill ? "laptop" : "phone";
                On(device, [&] {
                    begin(number, mishap);
                    if (mishap == Mishap::Cut) finish();
                });
                if (mishap == Mishap::Kill) On(device, finish);
                if (!takesCopy) copied = own;
                if (!std::filesystem::exists(Note())) continue;
                goesOn = true;
                std::cout << number << " " << engine::Files::Read(Note()) << std::endl;
                std::filesystem::remove(Note());
            }
        }
    }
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

TEST_F(TwoDevicesTest, TakingTheCopyLosesNothingAtAnyRequest) {
    LoseNothingAtAnyRequest(true);
}
TEST_F(TwoDevicesTest, ReplacingTheCopyLosesNothingAtAnyRequest) {
    LoseNothingAtAnyRequest(false);
}

TEST_F(TwoDevicesTest, AppleLeadsToTheCopyToo) {
    const auto signIn = [&](const std::string& device) {
        HalcyraAppConfig::Settings.EnableAppleSignIn = true;
        Press("Cloud");
        Run(0.5f);
        Picture("apple_accounts_" + device + ".png");
        Press("Apple/SignIn");
        ASSERT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Frames(5);
        TypeAccount("Ada", "lovelace");
    };
    On("phone", [&] {
        EarnCoins(321 - Coins());
        signIn("phone");
        ASSERT_TRUE(IsCopied());
        Run(1);
        Picture("apple_connected.png");
        PopupManager::CloseAll();
        Run(1);
        Press("Cloud");
        Run(0.5f);
        Picture("apple_signed_in.png");
    });
    On("laptop", [&] {
        signIn("laptop");
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take"); }));
        Run(0.5f);
        Picture("apple_found.png");
        Press("Cloud/Take");
        Run(2.5f);
        Picture("apple_take1.png");
        Confirm();
        Run(2.5f);
        Picture("apple_take2.png");
        Confirm();
        EXPECT_TRUE(GoesOnWith(321));
        Run(1);
        Picture("apple_after.png");
    });
    On("phone", [&] {
        EXPECT_TRUE(Comes([] { return !Cloud().IsActive() && !Cloud().IsBusy(); }));
        signIn("phone2");
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take"); }));
        Press("Here/Keep");
        Run(1);
        Picture("apple_keep.png");
        Press("Replace");
        Run(2.5f);
        Picture("apple_replace.png");
        Press("BT_GreenButtonPressed");
        EXPECT_TRUE(IsCopied());
    });
}

} // namespace
} // namespace game
