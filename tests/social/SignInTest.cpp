#include "compliance/IComplianceService.h"
#include "game/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/signin/FacebookSdk.h"
#include "social/signin/AppleSignInService.h"
#include "social/signin/FacebookPlugins.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

using platform::AppleCredential;
using platform::AppleError;

class SignInTest : public SocialTest {};

TEST_F(SignInTest, WhoSignedInOnceIsSignedInAtEachStart) {
    PlayEarlier([&] {
        Start();
        LoginFailureReason reason = LoginFailureReason::None;
        OpenSignIn([&](LoginFailureReason why) { reason = why; });
        Press("ClosePlace");
        EXPECT_EQ(reason, LoginFailureReason::UserCancelled);
        EXPECT_FALSE(VGServices::GetFacebookAdapter()->IsBound());
        SignInToFacebook("dare", "mellow");
        VGServices::GetDB()->PersistData();
    });
    Start();
    IFacebookService& facebook = *VGServices::GetFacebookAdapter();
    EXPECT_TRUE(Comes([&] { return facebook.IsLoggedIn() && facebook.GetMe(); }));
    EXPECT_EQ(facebook.GetMe()->Name, "dare");
    EXPECT_FALSE(IsSeen("LocalSignInScreen"));

    std::int64_t score = 0;
    facebook.Score().SetScore(70,
                              [&] { facebook.Score().GetMyScore([&](std::int64_t told) { score = told; }); });
    engine::TexturePtr picture;
    facebook.Picture().GetMyPicture([&](const engine::TexturePtr& told) { picture = told; });
    EXPECT_TRUE(Comes([&] { return score && picture; }));
    EXPECT_EQ(score, 70);

    facebook.Logout();
    EXPECT_FALSE(facebook.IsBound() || facebook.IsLoggedIn());
}

TEST_F(SignInTest, AWrongPasswordOpensNothing) {
    Start();
    SignInToFacebook("dare", "mellow");
    VGServices::GetFacebookAdapter()->Logout();
    OpenSignIn();
    TypeAccount("Dare", "mallow");
    EXPECT_TRUE(Comes([&] { return IsSeen("WrongPassword"); }));
    EXPECT_FALSE(VGServices::GetFacebookAdapter()->IsLoggedIn());
    Picture("sign_in.png");
    EXPECT_EQ(LogText().find("mellow"), std::string::npos);
}

// Answers as a test wants it.
struct ScriptedApple : platform::AppleIdProvider {
    std::optional<AppleError> quickError, error;
    bool changesState = false;
    int logins = 0;

    bool IsSupported() const override { return true; }
    void QuickLogin(const Question& question, Done done, Failed failed) override {
        Answer(quickError, question, done, failed);
    }
    void Login(const Question& question, Done done, Failed failed) override {
        ++logins;
        Answer(error, question, done, failed);
    }
    void
    GetCredentialState(const std::string&,
                       std::function<void(std::optional<platform::AppleCredentialState>)> done) override {
        done(platform::AppleCredentialState::Authorized);
    }

private:
    void Answer(const std::optional<AppleError>& error, const Question& question, const Done& done,
                const Failed& failed) const {
        if (error) return failed(*error);
        done({.userId = "a1",
              .fullName = {"", "Dare", "", "Devi", ""},
              .state = changesState ? "another" : question.state});
    }
};

TEST_F(SignInTest, AppleFallsBackToAskingAndTellsEveryFailure) {
    constexpr char kDomain[] = "com.apple.AuthenticationServices.AuthorizationError";
    const AppleError cancelled{.code = 1001, .domain = kDomain}, failed{.code = 1004, .domain = kDomain};
    struct Case {
        std::optional<AppleError> quickError, error;
        bool changesState;
        std::string heard;
        int logins;
    };
    const Case cases[] = {
        {{}, {}, false, "in", 0},
        {cancelled, {}, false, "cancelled Canceled", 0},
        {failed, {}, false, "in", 1},
        {failed, cancelled, false, "cancelled Canceled", 1},
        {failed, failed, false, "failed Failed", 1},
        {{}, {}, true, "failed InvalidResponse", 0}, // an answer to another question
    };
    Start();
    IAppleSignInService& apple = *VGServices::GetAppleAdapter();
    std::string heard;
    apple.OnError += [&](const AppleSignInErrorEventArgs& error) { heard += engine::EnumName(error.Error); };
    for (const Case& c : cases) {
        auto scripted = std::make_unique<ScriptedApple>();
        ScriptedApple& provider = *scripted;
        provider.quickError = c.quickError, provider.error = c.error, provider.changesState = c.changesState;
        platform::AppleIdProvider::Use(std::move(scripted));
        heard.clear();
        apple.Login([&] { heard += "in"; },
                    [&](bool isCancelled) { heard += isCancelled ? "cancelled " : "failed "; });
        EXPECT_EQ(heard, c.heard);
        EXPECT_EQ(provider.logins, c.logins);
        EXPECT_EQ(apple.IsBound(), c.heard == "in");
    }
    EXPECT_EQ(apple.GetMe()->Name, "Dare  Devi"); // as Apple's parts are joined
}

// Limits the use of data, and signs in as a test wants it.
struct ScriptedFacebook : platform::FacebookSdk {
    std::string& heard;
    explicit ScriptedFacebook(std::string& heard) : heard(heard) {}
    void Initialize(std::function<void()> done) override { done(); }
    bool IsInitialized() const override { return true; }
    void LogIn(const Question&, std::function<void(const Outcome&)> done) override { done({}); }
    void LogOut() override {}
    const platform::FacebookLogin* Current() const override { return nullptr; }
    void AskFriends(const std::string&, std::function<void(const std::vector<std::string>&)>) override {}
    void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override {
        heard += "[" + (options.empty() ? "" : options[0]) + "]" + std::to_string(country) + "," +
                 std::to_string(state) + " ";
    }
};

TEST_F(SignInTest, FacebookHearsWhenACalifornianRefusesAndWhenHeAgreesAgain) {
    Start();
    std::string heard;
    platform::FacebookSdk::Use(std::make_unique<ScriptedFacebook>(heard));
    const auto answer = [](ConsentStatus status) {
        VGServices::GetDB()->SetInt("ccpa_status", int(status));
        ServiceLocator::Instance().GetService<IComplianceService>().OnCCPAConsentChanged({});
    };
    answer(ConsentStatus::Accept);
    EXPECT_EQ(heard, "");
    answer(ConsentStatus::Deny);
    answer(ConsentStatus::Accept);
    answer(ConsentStatus::Accept);
    EXPECT_EQ(heard, "[LDU]1,1000 []0,0 ");
}

} // namespace
} // namespace game
