#include "engine/base/Text.h"
#include "engine/object/Promise.h"
#include "features/social/signin/IAppleSignInService.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

class AccountLinksTest : public TwoGamesTest {
protected:
    static std::string Game(const std::string& name) {
        return R"({"Level_Home":")" + name + R"(","save_metadata":"about )" + name + R"("})";
    }
    static std::string Handed(const std::string& name) { // as signing in hands it over
        return R"(save_data={"Level_Home":")" + name + R"("} save_metadata=about )" + name + " ";
    }
    void BeginWithCopy(const std::string& account, const std::string& game) {
        ConnectBackend();
        SignInToFacebook(account);
        EXPECT_EQ(SyncWithFacebook(), "");
        EXPECT_EQ(Store("save_data", Game(game)), "ok");
        EXPECT_TRUE(IsActive());
    }
    void FindCopy(const std::string& account, const std::string& game) {
        ConnectBackend();
        SignInToFacebook(account);
        EXPECT_EQ(SyncWithFacebook(), Handed(game));
        EXPECT_FALSE(IsActive()); // until the player has chosen
    }
    std::string StorePart(const std::string& part) {
        return Outcome(
            [&](Done done, Failed failed) { Saves().SetDataPartially("save_data", part, done, failed); });
    }
    // Another device goes on: this one must neither write nor lose its way back.
    void ExpectLeftBehind(const std::string& handed) {
        ConnectBackend();
        EXPECT_TRUE(Comes([] { return VGServices::GetFacebookAdapter()->IsLoggedIn(); }));
        EXPECT_FALSE(IsActive());
        EXPECT_NE(StorePart(R"({"Level_Home":"late"})").find("ERROR_PLAYER_NOT_FOUND"), std::string::npos);
        EXPECT_EQ(SyncWithFacebook(), handed);
    }
    bool Join(const std::string& tag = "", const std::string& id = "") {
        return AskFriendService([&](auto& friends) { return friends.SetAsSecondaryDevice(tag, id); });
    }
    bool TakeOver() {
        return AskFriendService([](auto& friends) { return friends.HijackFacebookLink(); });
    }
    static std::string SocialId() { return VGServices::GetDB()->GetString("__NAKAMA_USERID"); }
    std::filesystem::path Note() const { return DataFolder() / "note"; }
};

TEST_F(AccountLinksTest, ASecondDeviceGoesOnWithTheGameOfTheFirst) {
    As("phone", [&] {
        BeginWithCopy("anna", "first");
        EXPECT_TRUE(AskFriendService([](auto& friends) { return friends.LinkFacebook(); }));
        engine::Files::Write(Note(), SocialId());
    });
    As("laptop", [&] {
        FindCopy("anna", "first");
        EXPECT_NE(SocialId(), engine::Files::Read(Note()));
        EXPECT_TRUE(Join());
        EXPECT_EQ(SocialId(), engine::Files::Read(Note()));
        EXPECT_TRUE(IsActive());
        EXPECT_EQ(StorePart(R"({"Level_Home":"second"})"), "ok");
    });
    As("phone", [&] { ExpectLeftBehind(R"(save_data={"Level_Home":"second"} save_metadata=about first )"); });
}

TEST_F(AccountLinksTest, AnotherGameTakesTheCopysPlaceOnlyWhenItHasArrived) {
    As("phone", [&] { BeginWithCopy("anna", "first"); });
    As("laptop", [&] {
        FindCopy("anna", "first");
        EXPECT_TRUE(TakeOver());
        EXPECT_EQ(SyncWithFacebook(), Handed("first")); // the upload hasn't come: nothing is lost
        EXPECT_TRUE(TakeOver());
        EXPECT_EQ(Store("save_data", Game("second")), "ok");
        EXPECT_TRUE(IsActive());
    });
    As("phone", [&] { ExpectLeftBehind(Handed("second")); });
}

// The game asks three times, then the player is told that it didn't work.
TEST_F(AccountLinksTest, WhoseAnswerWasLostChoosesAgain) {
    constexpr int k_allTries = 3;
    As("phone", [&] { BeginWithCopy("anna", "first"); });
    As("laptop", [&] {
        FindCopy("anna", "first");
        Cut("/social/rpc/set_as_secondary_device", 1);
        EXPECT_TRUE(Join());
    });
    As("tablet", [&] {
        FindCopy("anna", "first");
        Cut("/social/rpc/set_as_secondary_device", k_allTries);
        EXPECT_FALSE(Join());
        EXPECT_EQ(SyncWithFacebook(), Handed("first"));
        EXPECT_TRUE(Join());
        EXPECT_TRUE(IsActive());
    });
    As("phone", [&] {
        ConnectBackend();
        EXPECT_TRUE(Comes([] { return VGServices::GetFacebookAdapter()->IsLoggedIn(); }));
        EXPECT_EQ(SyncWithFacebook(), Handed("first"));
        EXPECT_NE(Store("save_data", Game("unasked")), "ok"); // the player hasn't chosen yet
        EXPECT_TRUE(TakeOver());
        Cut("/backend/event", k_allTries);
        EXPECT_NE(Store("save_data", Game("second")), "ok");
        ConnectBackend();
        EXPECT_TRUE(Comes([] { return VGServices::GetGameBackendService()->IsAvailable(); }));
        EXPECT_EQ(SyncWithFacebook(), Handed("second"));
    });
}

TEST_F(AccountLinksTest, OnlyASignInOpensAnothersGame) {
    As("phone", [&] {
        BeginWithCopy("anna", "first");
        engine::Files::Write(Note(), SocialId() + " " +
                                         VGServices::GetFacebookAdapter()->GetCurrentAccessToken() + " " +
                                         VGServices::GetFacebookAdapter()->GetUserId());
    });
    As("stranger", [&] {
        const std::vector<std::string> known = engine::Split(engine::Files::Read(Note()), ' ');
        ConnectBackend();
        SignInToFacebook("ben");
        EXPECT_FALSE(Join("", known[0]));
        const auto sync = [&](auto ask) {
            return Outcome([&](Done done, Failed failed) { ask([done](const auto&) { done(); }, failed); });
        };
        const std::string withToken =
            sync([&](auto done, auto failed) { Saves().SyncDataWithFacebookAuth(known[1], done, failed); });
        const std::string withId =
            sync([&](auto done, auto failed) { Saves().SyncDataWithAppleAuth(known[2], done, failed); });
        for (const std::string& outcome : {withToken, withId}) {
            EXPECT_NE(outcome.find("ERROR_INVALID_ACCOUNT"), std::string::npos) << outcome;
            EXPECT_EQ(outcome.find(known[1]), std::string::npos);
            EXPECT_EQ(outcome.find(known[2]), std::string::npos);
        }
        EXPECT_EQ(SyncWithFacebook(), "");
        VGServices::GetFacebookAdapter()->Logout();
        SignInToFacebook("carl");
        EXPECT_NE(SyncWithFacebook().find("ALREADY_CONNECTED_WITH_SAME_AUTH_TYPE_DIFFERENT_ID"),
                  std::string::npos);
    });
}

TEST_F(AccountLinksTest, AnAppleAccountLeadsToAGame) {
    const auto findWithApple = [&] {
        ConnectBackend();
        LeaveCloudSaveOut();
        IAppleSignInService& apple = *VGServices::GetAppleAdapter();
        apple.Login();
        EXPECT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
        Run(0.5f);
        TypeAccount("anna", "mellow");
        EXPECT_TRUE(Comes([&] { return apple.IsBound(); }));
        std::string found;
        EXPECT_EQ(Outcome([&](Done done, Failed failed) {
                      Saves().SyncDataWithAppleAuth(
                          apple.GetMe()->UserId,
                          [&found, done](const auto& data) {
                              found = data.GetOr("save_metadata", "");
                              done();
                          },
                          failed);
                  }),
                  "ok");
        return found;
    };
    As("phone", [&] {
        EXPECT_EQ(findWithApple(), "");
        EXPECT_EQ(Store("save_data", Game("first")), "ok");
    });
    As("laptop", [&] {
        EXPECT_EQ(findWithApple(), "about first");
        EXPECT_EQ(Store("save_data", Game("second")), "ok"); // the player's choice
    });
    As("phone", [&] {
        ConnectBackend();
        EXPECT_FALSE(IsActive());
    });
}

TEST_F(AccountLinksTest, APasswordCantBeGuessedWithManyDevices) {
    constexpr int k_mostTries = 10, k_wrong = 403, k_tooOften = 429;
    const auto tryPassword = [&](const std::string& password) {
        const engine::WebRequest request{.url = platform::LocalServer::Address() + "/signin/facebook",
                                         .method = "POST",
                                         .body =
                                             engine::JsonText({{"name", "anna"}, {"password", password}})};
        const auto answer = engine::FetchWeb(request);
        EXPECT_TRUE(Comes([&] { return answer.IsSettled(); }));
        return answer.Value().status;
    };
    As("phone", [&] { EXPECT_EQ(tryPassword("mellow"), 200); });
    As("stranger", [&] {
        for (int i = 0; i < k_mostTries; ++i) EXPECT_EQ(tryPassword("guess"), k_wrong);
    });
    As("stranger's other", [&] { EXPECT_EQ(tryPassword("mellow"), k_tooOften); });
}

} // namespace
} // namespace game
