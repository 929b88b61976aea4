/*
 * Gives tests the game's accounts, backend and friends, and lets several games share one server.
 * SocialTest signs in through the real screen and turns callbacks into plain results: Outcome()
 * runs frames until one of the two has been called, and Store(), SyncWithFacebook() and IsActive()
 * are built on it. TwoGamesTest forks a server, then forks a game for each As(), with a data
 * folder named after the device. ConnectBackend() has to come before the calls that ask the
 * backend.
 */
#pragma once

#include "engine/store/Preferences.h"
#include "engine/ui/widgets/InputField.h"
#include "features/cloud_save/VGCloudSaveSceneBehaviour.h"
#include "features/social/backend/AuthenticationGBSModule.h"
#include "features/social/backend/IGameBackendService.h"
#include "features/social/backend/PersistencyGBSModule.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/signin/IAppleSignInService.h"
#include "features/social/signin/IFacebookService.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/server/LocalServer.h"
#include "tests/ServedGame.h"

#include <csignal>
#include <netinet/in.h>
#include <sys/socket.h>

// The game with accounts, as players sign in to them.
class SocialTest : public ServedGameTest {
protected:
    // It would answer a sign-in; these tests ask the backend themselves.
    static void LeaveCloudSaveOut() {
        using Cloud = game::VGCloudSaveSceneBehaviour;
        game::VGServices::GetFacebookAdapter()->OnLoggedIn -= &Cloud::OnFacebookLogin;
        game::VGServices::GetAppleAdapter()->OnLoggedIn -= &Cloud::OnAppleLogin;
    }
    void OpenSignIn(std::function<void(game::LoginFailureReason)> failure = {}) {
        LeaveCloudSaveOut();
        game::VGServices::GetFacebookAdapter()->Login({}, std::move(failure));
        EXPECT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Run(0.5f); // it opens
    }
    void TypeAccount(const std::string& name, const std::string& password) {
        Press("Fields/Name");
        engine::InputField::Focused()->SetText(""); // the last name stands there
        Type(name);
        Press("Fields/Password");
        Type(password);
        Press("SignIn");
    }
    void SignInToFacebook(const std::string& name, const std::string& password = "mellow") {
        OpenSignIn();
        TypeAccount(name, password);
        EXPECT_TRUE(Comes([&] { // he may have been logged in before
            return !IsSeen("LocalSignInScreen") && game::VGServices::GetFacebookAdapter()->IsLoggedIn();
        }));
    }

    void ConnectBackend() {
        game::VGServices::InitBackendService();
        EXPECT_TRUE(Comes([] {
            return game::VGServices::GetGameBackendService()->IsAuthenticated() &&
                   game::VGServices::GetDB()->GetBool("gamesparksOmbreviaMappingSucceeded");
        }));
    }
    static game::PersistencyGBSModule& Saves() {
        return *game::VGServices::GetGameBackendService()->GetModule<game::PersistencyGBSModule>();
    }

    // Calls something that answers with one of two callbacks: "ok", or the error.
    using Done = std::function<void()>;
    using Failed = std::function<void(const game::GameBackendServiceException&)>;
    template <class Ask> std::string Outcome(Ask ask) {
        // Empty means that no callback has come yet, which is why success has a text of its own.
        std::string outcome;
        ask(Done([&] { outcome = "ok"; }),
            Failed([&](const game::GameBackendServiceException& error) { outcome = error.what(); }));
        EXPECT_TRUE(Comes([&] { return !outcome.empty(); }));
        return outcome;
    }
    std::string Store(const std::string& key, const std::string& value) {
        return Outcome([&](Done done, Failed failed) { Saves().SetData(key, value, done, failed); });
    }
    // What lies there for the account that the player is logged in to: "save_data=... save_metadata=...".
    std::string SyncWithFacebook() {
        // Must be filled before done() is called, since done() ends the wait. If the call fails,
        // the error text is returned in place of the data.
        std::string found;
        const std::string outcome = Outcome([&](Done done, Failed failed) {
            Saves().SyncDataWithFacebookAuth(
                game::VGServices::GetFacebookAdapter()->GetCurrentAccessToken(),
                [&found, done](const auto& data) {
                    for (const auto& [name, value] : data) found += name + "=" + value + " ";
                    done();
                },
                failed);
        });
        return outcome == "ok" ? found : outcome;
    }
    bool IsActive() {
        std::string said;
        const std::string outcome = Outcome([&](Done done, Failed failed) {
            game::VGServices::GetGameBackendService()
                ->GetModule<game::AuthenticationGBSModule>()
                ->IsPlayerActive(
                    [&said, done](bool isActive, const std::string&) {
                        said = isActive ? "yes" : "no";
                        done();
                    },
                    failed);
        });
        EXPECT_EQ(outcome, "ok");
        return said == "yes";
    }

    template <class Ask> auto AskFriendService(Ask ask) {
        const auto answer = ask(*game::VGServices::GetFriendService());
        EXPECT_TRUE(Comes([&] { return answer.IsSettled(); }));
        return answer.Value();
    }
};

// Several games, each with a data folder of its own, against one server. Each runs in a program of its own:
//
//   As("Anna's phone", [&] { SignInToFacebook("anna"); ... });
//   As("Anna's laptop", [&] { ... });
class TwoGamesTest : public SocialTest {
protected:
    TwoGamesTest() {
        // Process 25000 gets port 15000, and the range is 10000 to 29999. Tests that run side by
        // side mostly differ by their process number; the loop below steps past a port that is
        // taken.
        int port = 10'000 + getpid() % 20'000; // below those that the system gives to other tests
        while (IsServed(port)) ++port;
        // Forked after the base constructor has set up the content folder and the secrets, so the
        // server and the games share both.
        m_server = fork();
        if (m_server == 0) {
            OpenFolder("server");
            platform::LocalServer::Serve(port, false);
        }
        // Set only in the parent and after the fork: the games that As() forks later inherit it.
        // The base constructor has already removed any value from outside.
        setenv("HALCYRA_SERVER", ("http://127.0.0.1:" + std::to_string(port)).c_str(), 1);
        // Waits 30 seconds at most, and goes on as soon as the port answers.
        for (int i = 0; i < 3000 && !IsServed(port); ++i) // a busy machine begins late
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ~TwoGamesTest() override {
        // Runs before the base destructor, so the server is gone when its content folder is
        // removed. Waiting for it leaves no zombie process behind.
        kill(m_server, SIGKILL);
        waitpid(m_server, nullptr, 0);
    }

    // A second call with the same device name finds the folder of the first, and so goes on as the
    // same player after a restart.
    template <class Play> void As(const std::string& device, Play play) {
        PlayEarlier([&] {
            OpenFolder(device);
            Start();
            play();
            // The process is killed right after this without closing the game, so what has not
            // been written by now is lost to the next As() on this device.
            game::VGServices::GetDB()->PersistData();
        });
    }

    // The server's next answers to paths that begin so get lost on their way.
    void Cut(const std::string& pathStart, int times);

private:
    // Serves two ends: a port that accepts a connection is taken when one is being chosen, and
    // ready once the server has been forked.
    static bool IsServed(int port) {
        const int line = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(std::uint16_t(port))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const bool isThere = connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
        close(line);
        return isThere;
    }
    void OpenFolder(const std::string& name) {
        const auto folder = DataFolder() / name;
        std::filesystem::create_directories(folder);
        engine::Files::SetDataFolder(folder);
        // The preferences in memory came from the folder used before the fork, so they have to be
        // read again from the new one.
        engine::Preferences::Reload();
    }

    pid_t m_server = 0;
};
