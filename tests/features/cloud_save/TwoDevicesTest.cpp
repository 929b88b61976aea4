/*
 * Plays one account on two devices, "phone" and "laptop", and checks which game survives when a
 * cloud copy is made, taken or replaced. Each On is a run of one device that finds what its
 * earlier runs have saved, while the server is shared by both. Coins serve as the mark by which a
 * game is recognised. The tests sign in and answer the questions through the visible buttons, and
 * lose answers, kill the game or take away the line in between.
 */
#include "config/HalcyraAppConfig.h"
#include "data/currencies/Currencies.h"
#include "engine/input/Input.h"
#include "engine/net/WebRequest.h"
#include "engine/store/Files.h"
#include "features/cloud_save/HUD_Button_CloudSettings.h"
#include "features/cloud_save/VGCloudSaveManager.h"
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
        // An ASSERT leaves only the function it stands in, so a failed one here skips play, but
        // the code after On still runs.
        As(device, [&] {
            Game::TutorialOn = false;
            // A start may lead into a level or onto the map; asking for the map before either is
            // reached would be too early.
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
    // The count may be negative. With EarnCoins(111 - Coins()) a test sets the balance whatever it
    // was: at 50 coins it credits 61. The save follows at once, since a cloud copy is made of what
    // is saved.
    static void EarnCoins(int count) {
        Currencies::Credit(CurrencyID::Emblems, count);
        VGSaveLoad::SavePlayerData();
    }

    // Returns once the account is typed, without waiting for what comes of it; callers wait for
    // IsCopied, the question or a failure. Both devices use the same account, which is how the
    // second one meets the first one's copy.
    void SignIn(const std::string& service = "Facebook") {
        Press("Cloud");
        Run(0.5f);
        Press(service + "/SignIn");
        ASSERT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Frames(5);
        TypeAccount("Ada", "lovelace");
    }
    // All three must hold at the same moment: an active cloud may still be sending a save or have
    // one waiting.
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
    // Answers only the first of two confirmations. The caller gives the second with Confirm, and
    // can set up a Cut before it.
    void AskForCopy() {
        FindOtherGame();
        Press("Cloud/Take");
        Confirm();
    }
    // Stops with the confirmation still open, so that a Cut set up next hits the request that the
    // confirmation sends.
    void AskToReplaceCopy() {
        FindOtherGame();
        Press("Here/Keep");
        Run(1);
        Press("Replace");
    }
    // The coins alone would not do: the game must also be back on the world map with the cloud
    // active.
    bool GoesOnWith(int coins) {
        return Comes([=] { return Coins() == coins && Game::InWorld() && Cloud().IsActive(); });
    }
    // The player hears of it, and both games are as they were.
    void ExpectFailure(int coins) {
        EXPECT_TRUE(Comes([] { return !Cloud().IsBusy() && PopupManager::CurrentDialog(); }));
        EXPECT_FALSE(Cloud().IsActive());
        EXPECT_EQ(Coins(), coins);
        // The next SignIn presses a button of the map, so the message must be out of its way.
        PopupManager::CloseAll();
        Run(1);
    }

    // Given to Cut wherever the repeats of a request are to fail as well, not just its first try.
    static constexpr int k_allTries = 3;

    // The answer to the request of that number gets lost; or, instead of hearing it, the game is killed.
    enum class Mishap { Cut, Kill };
    // Counts the requests from 0, so number 1 lets the first pass and spoils the second; later
    // ones pass again. The spoilt request still reaches the server, which acts on it, and only the
    // game doesn't learn of it. A new call replaces the route and starts counting afresh.
    void Spoil(int number, Mishap mishap) const {
        engine::SetWebRoute(
            platform::LocalServer::Address() + "/",
            [=, asked = 0, note = Note()](engine::WebRequest request, engine::WebSend send,
                                          engine::WebAnswer onAnswer) mutable {
                // Other requests are passed on uncounted; they would shift the numbers from try to
                // try.
                const bool matters = request.url.find("/backend/") != std::string::npos ||
                                     request.url.find("/social/") != std::string::npos;
                // The lambda copies the old onAnswer before it is assigned, so the call inside it
                // reaches the game and not itself.
                if (matters && asked++ == number)
                    onAnswer = [=](const engine::WebResponse&) {
                        // Written before the kill, after which nothing more could be noted.
                        engine::Files::Write(note, "");
                        if (mishap == Mishap::Kill) Kill();
                        onAnswer({.isNetworkFailure = true, .isCut = true, .error = "The answer got lost"});
                    };
                platform::ServerSession::Send(std::move(request), std::move(send), std::move(onAnswer));
            });
    }
    // A file, because it has to outlive a killed game: ChooseAgainAndAgain looks for it after On
    // has ended.
    std::filesystem::path Note() const { return DataFolder() / "spoilt"; }

    // Signs in and answers all questions, until the player hears what came of it.
    void Choose(bool takesCopy) {
        const auto isTold = [] { return !Cloud().IsBusy() && PopupManager::CurrentDialog(); };
        PopupManager::CloseAll();
        Run(1);
        SignIn();
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take") || isTold(); }));
        // No question came, as there was no copy to choose or the sign-in had already failed.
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
        EXPECT_TRUE(Comes([&] { return Cloud().IsActive() || isTold(); }));
    }

    // The player tries again after each mishap, which then comes one request later. Until his choice has come
    // true, both games stay.
    enum class Wish { FirstCopy, TakeCopy, ReplaceCopy };
    // Each start begins its tries one request later than the start before. With cuts, start 0
    // spoils requests 0, 1, 2 and so on until a try succeeds, and start 1 begins at request 1.
    // With kills, a start ends at its first spoilt request, and the next one goes on from what was
    // saved. It is over when a start passes with nothing spoilt.
    void ChooseAgainAndAgain(Wish wish, Mishap mishap) {
        constexpr int k_copied = 300, k_own = 100;
        const bool takesCopy = wish == Wish::TakeCopy;
        // For the first copy the phone stays out of it, so that the account has none yet.
        if (wish != Wish::FirstCopy)
            On("phone", [&] {
                EarnCoins(k_copied - Coins());
                SignIn();
                ASSERT_TRUE(IsCopied());
            });
        int starts = 0;
        // Without HasFailure a game that never succeeds would keep this going forever.
        for (bool isSpoilt = true; isSpoilt && !HasFailure(); ++starts) {
            On("laptop", [&] {
                // Only once: later starts must find these coins, or the taken copy's, in their own
                // save.
                if (starts == 0) EarnCoins(k_own - Coins());
                for (int number = starts; !Cloud().IsActive() && !HasFailure(); ++number) {
                    // A spoilt try must not have touched the own game.
                    EXPECT_EQ(Coins(), k_own);
                    Spoil(number, mishap);
                    Choose(takesCopy);
                }
                EXPECT_TRUE(GoesOnWith(takesCopy ? k_copied : k_own));
                EXPECT_TRUE(IsCopied());
            });
            // Tells whether anything was spoilt, and clears the note for the next start.
            isSpoilt = std::filesystem::remove(Note());
        }
        // If no request had been spoilt, the loop would have ended after one start and proven
        // nothing.
        EXPECT_GT(starts, 1);
    }
};

TEST_F(TwoDevicesTest, TheGameGoesOnElsewhere) {
    constexpr int k_coins = 234;
    On("phone", [&] {
        // One less than the goal: the first copy holds 233 coins, so finding 234 on the laptop
        // proves that the later save went up too.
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
    // A second start without any sign-in shows that the taken game and its link to the cloud were
    // both saved.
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
        // These are the steps of Confirm without its last half second, in which the new copy could
        // already go up.
        Run(2.5f);
        Press("BT_GreenButtonPressed");
        ASSERT_TRUE(Comes([] { return Cloud().IsActive(); }));
    }); // and is killed before anything has gone up
    On("laptop", [&] {
        EXPECT_TRUE(IsCopied());
        EarnCoins(1);
        Cut("/backend/event", k_allTries);
        // Takes back the coin, so that the phone finds 222 in the end, though two more saves were
        // made.
        EarnCoins(-1);
        EXPECT_TRUE(IsCopied());
    });
    On("phone", [&] { // was left behind, with its own game
        // The laptop's takeover has ended the phone's link, which the phone learns on its next
        // start.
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

TEST_F(TwoDevicesTest, TheFirstCopyIsMadeWhicheverAnswerIsLost) {
    ChooseAgainAndAgain(Wish::FirstCopy, Mishap::Cut);
}
// A kill also loses whatever the game held only in memory, which a cut leaves in place.
TEST_F(TwoDevicesTest, TheFirstCopyIsMadeWheneverTheGameIsKilled) {
    ChooseAgainAndAgain(Wish::FirstCopy, Mishap::Kill);
}
TEST_F(TwoDevicesTest, TheCopyIsTakenWhicheverAnswerIsLost) {
    ChooseAgainAndAgain(Wish::TakeCopy, Mishap::Cut);
}
TEST_F(TwoDevicesTest, TheCopyIsTakenWheneverTheGameIsKilled) {
    ChooseAgainAndAgain(Wish::TakeCopy, Mishap::Kill);
}
TEST_F(TwoDevicesTest, TheCopyIsReplacedWhicheverAnswerIsLost) {
    ChooseAgainAndAgain(Wish::ReplaceCopy, Mishap::Cut);
}
TEST_F(TwoDevicesTest, TheCopyIsReplacedWheneverTheGameIsKilled) {
    ChooseAgainAndAgain(Wish::ReplaceCopy, Mishap::Kill);
}

TEST_F(TwoDevicesTest, TheQuestionWhichGameGoesOnFollowsThePlayer) {
    On("phone", [&] {
        EarnCoins(300 - Coins());
        SignIn();
        ASSERT_TRUE(IsCopied());
    });
    On("laptop", [&] {
        const auto isAsked = [&] { return IsSeen("Cloud/Take"); };
        FindOtherGame();
        // Changing the scene must neither answer the question nor drop it: it has to show again at
        // home.
        Game::Request_LoadHome();
        ASSERT_TRUE(Comes([&] { return Game::InHomeCampArea() && isAsked(); }));
        EXPECT_TRUE(Cloud().IsActivating());
        Run(0.5f);
        Press("Cloud/Take");
        Run(1);
        Game::Request_LoadWorldMap(); // before he has confirmed it
        ASSERT_TRUE(Comes([&] { return Game::InWorld() && isAsked(); }));
        Run(0.5f);
        PressKey(engine::Key::Escape); // keeps both
        EXPECT_TRUE(Comes([] { return !Cloud().IsBusy(); }));
        Game::Request_LoadHome();
        ASSERT_TRUE(Comes([] { return Game::InHomeCampArea(); }));
        // Time enough for the question to come back, which it must not do once he has declined.
        Run(8);
        EXPECT_FALSE(isAsked());
    });
}

TEST_F(TwoDevicesTest, CopiesGoOnAfterASignInThatFailed) {
    On("phone", [&] {
        SignIn();
        ASSERT_TRUE(IsCopied());
    });
    // Set up from the other device, so that the cuts are in place before the phone starts and logs
    // in.
    As("laptop", [&] { Cut("/backend/login", k_allTries); });
    // As instead of On, which would connect by itself and hide whether the game recovers on its
    // own.
    As("phone", [&] {
        ASSERT_TRUE(Comes([] { return Game::GameState() == GameStateID::InLevel || Game::InWorld(); }));
        ASSERT_TRUE(Comes([] { return !Cloud().IsBusy(); }));
        EarnCoins(1);
        EXPECT_TRUE(IsCopied());
    });
}

TEST_F(TwoDevicesTest, AnAppleAccountLeadsToTheCopyToo) {
    const auto signIn = [&] {
        // Set inside each device's run, before the dialog opens, so that it offers Apple.
        HalcyraAppConfig::Settings.EnableAppleSignIn = true;
        SignIn("Apple");
    };
    On("phone", [&] {
        EarnCoins(321 - Coins());
        signIn();
        ASSERT_TRUE(IsCopied());
        PopupManager::CloseAll();
        Run(1);
        Press("Cloud");
        Run(0.5f);
        EXPECT_TRUE(IsSeen("Apple/SignOut"));
        EXPECT_FALSE(IsSeen("Body/Facebook"));
        Picture("cloud_signed_in.png");
    });
    On("laptop", [&] {
        signIn();
        ASSERT_TRUE(Comes([&] { return IsSeen("Cloud/Take"); }));
        Run(0.5f);
        Press("Cloud/Take");
        Confirm();
        Confirm();
        EXPECT_TRUE(GoesOnWith(321));
    });
}

TEST_F(TwoDevicesTest, WithoutALineTheCopyWaitsAndThePlayerSeesIt) {
    // Unlike in Spoil, the request never leaves the game, so the server knows nothing of it.
    const auto setLine = [](bool isThere) {
        engine::SetWebRoute(
            platform::LocalServer::Address() + "/",
            [=](engine::WebRequest request, engine::WebSend send, engine::WebAnswer onAnswer) {
                if (!isThere && request.url.find("/backend") != std::string::npos)
                    return onAnswer({.isNetworkFailure = true, .error = "There is no line"});
                platform::ServerSession::Send(std::move(request), std::move(send), std::move(onAnswer));
            });
    };
    On("phone", [&] {
        SignIn();
        ASSERT_TRUE(IsCopied());
        setLine(false);
        // Each further save must fail visibly too, not only the first.
        for (int save = 0; save < 3; ++save) {
            EarnCoins(1);
            Run(5);
            EXPECT_TRUE(Comes([] { // a busy machine packs the copy late
                return HUD_Button_CloudSettings::GetState() == eCloudSaveDisplayState::SavingFailed;
            }));
        }
        setLine(true);
        // No new save is made here: what was waiting has to go up by itself.
        EXPECT_TRUE(IsCopied());
        EXPECT_EQ(HUD_Button_CloudSettings::GetState(), eCloudSaveDisplayState::Connected);
    });
}

} // namespace
} // namespace game
