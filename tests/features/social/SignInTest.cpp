/*
 * Checks signing in with Facebook and Apple, from the screen the player types into down to the
 * services behind it. Some tests play several starts in a row on the same stored data, to see what
 * outlives a session. Others put a scripted provider in place of the platform's, which answers at
 * once, so the outcome can be checked right after the call. The same themes run through both: a
 * cancelled or failed login binds nobody, an answer to another question is refused, and consent
 * decides what Facebook is asked and told.
 */
#include "engine/input/Input.h"
#include "features/compliance/IComplianceService.h"
#include "features/compliance/OMBVCoreComplianceService.h"
#include "features/social/signin/AppleSignInService.h"
#include "features/social/signin/FacebookPlugins.h"
#include "features/social/signin/FacebookService.h"
#include "framework/services/ServiceLocator.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/PersistencyService.h"
#include "persistence/keyvalue/PlayerPrefsAdapter.h"
#include "platform/signin/FacebookSdk.h"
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
        // Closing the screen counts as the player's own choice and is told as such, and it must
        // leave no binding behind.
        Press("ClosePlace");
        EXPECT_EQ(reason, LoginFailureReason::UserCancelled);
        EXPECT_FALSE(VGServices::GetFacebookAdapter()->IsBound());
        SignInToFacebook("dare", "mellow");
    });
    Start();
    IFacebookService& facebook = *VGServices::GetFacebookAdapter();
    // Being logged in and knowing who it is can come at different moments, and GetMe is null until
    // then, so both are awaited before the name is read.
    EXPECT_TRUE(Comes([&] { return facebook.IsLoggedIn() && facebook.GetMe(); }));
    EXPECT_EQ(facebook.GetMe()->Name, "dare");
    EXPECT_FALSE(IsSeen("LocalSignInScreen"));

    std::int64_t score = 0;
    // The score is asked for only once storing it has been reported, otherwise the old one could
    // come back. Zero stands for not heard yet in the wait below, so the stored score must not be
    // 0.
    facebook.Score().SetScore(70,
                              [&] { facebook.Score().GetMyScore([&](std::int64_t told) { score = told; }); });
    engine::TexturePtr picture;
    facebook.Picture().GetMyPicture([&](const engine::TexturePtr& told) { picture = told; });
    EXPECT_TRUE(Comes([&] { return score && picture; }));
    EXPECT_EQ(score, 70);

    facebook.Logout();
    EXPECT_FALSE(facebook.IsBound() || facebook.IsLoggedIn());
    // Reading the preferences anew drops what was only in memory, so this shows that the logout
    // was stored at once.
    engine::Preferences::Reload(); // as after a kill
    EXPECT_FALSE(facebook.IsBound());
}

TEST_F(SignInTest, AWrongPasswordOpensNothing) {
    Start();
    // Two accounts leave two known names, and the one with markup in it also appears in the
    // picture of the screen.
    for (const char* name : {"dare", "<b>zazo"}) {
        SignInToFacebook(name);
        VGServices::GetFacebookAdapter()->Logout();
    }
    OpenSignIn();
    Press("KnownNames/LocalSignInName"); // who was here last stands first
    // Picking a known name fills in the name, so only the password is typed, and it is wrong by
    // one letter.
    Type("mallow");
    Press("SignIn");
    EXPECT_TRUE(Comes([&] { return IsSeen("WrongPassword"); }));
    EXPECT_FALSE(VGServices::GetFacebookAdapter()->IsLoggedIn());
    Picture("sign_in.png");
    // The right password must not turn up in the log either.
    EXPECT_EQ(LogText().find("mellow"), std::string::npos);
}

TEST_F(SignInTest, TheKeyboardAloneMakesAnAccountAndIsToldWhatIsMissing) {
    Start();
    OpenSignIn();
    Press("SignIn");
    EXPECT_TRUE(IsSeen("Missing"));
    // No field is pressed first: after the complaint the typing has to land in the name by itself.
    Type("dare");
    PressKey(engine::Key::Tab);
    Type("me");
    // The name is still whole, so Tab did move on and the two letters went to the password.
    EXPECT_EQ(TextOf("Fields/Name"), "dare");
    PressKey(engine::Key::Return);
    EXPECT_TRUE(Comes([&] { return IsSeen("TooShort"); }));
    Picture("too_short.png");
    // Typed onto what is already there: me and llow make mellow, which is long enough. Had the
    // complaint emptied the field, this would be a different password.
    Type("llow");
    PressKey(engine::Key::Return);
    EXPECT_TRUE(Comes([] { return VGServices::GetFacebookAdapter()->IsLoggedIn(); }));
}

// Also not what was typed while it came.
TEST_F(SignInTest, AnAnswerThatNamesNobodySignsNobodyIn) {
    Start();
    OpenSignIn();
    // One answer without any fields, one whose id is a number instead of text, and one that is no
    // valid JSON. None may sign anybody in, though the status is fine.
    for (const char* answer : {"{}", R"({"user_id": 5, "token": "x"})", "["}) {
        platform::LocalServer::Next("/signin", {.says = engine::HttpReply{.body = answer}});
        TypeAccount("dare", "mellow");
        EXPECT_TRUE(Comes([&] { return IsSeen("NoAnswer"); })) << answer;
        EXPECT_FALSE(VGServices::GetFacebookAdapter()->IsLoggedIn());
    }
    engine::Promise<> answer;
    HoldAnswers("/signin", answer);
    TypeAccount("dare", "mellow");
    // The answer is still held back while more letters go into the name field. The name remembered
    // must be the one the server was asked about, so dare and not darevil.
    Press("Fields/Name");
    Type("vil");
    answer.Resolve();
    EXPECT_TRUE(Comes([] { return VGServices::GetFacebookAdapter()->IsLoggedIn(); }));
    EXPECT_EQ(engine::Preferences::GetText("signin_facebook_names"), "dare");
}

TEST_F(SignInTest, ALoginThatHasEndedIsAskedForAnew) {
    PlayEarlier([&] {
        Start();
        SignInToFacebook("dare");
        // Stores the login before this session ends, so that the next start finds it.
        VGServices::GetDB()->PersistData();
    });
    PlayEarlier([&] {
        // Scripted before the start, because the stored login is checked while starting.
        platform::LocalServer::Next("/graph/me", {.says = engine::HttpReply{403, "{}"}});
        Start();
        EXPECT_TRUE(Comes([] { return !VGServices::GetFacebookAdapter()->IsLoggedIn(); }));
    });
    // The start before lost the login but the player did not log out, so this one opens the
    // sign-in screen without being asked.
    Start();
    EXPECT_TRUE(Comes([&] { return IsSeen("LocalSignInScreen"); }));
}

// One that many devices were given by mistake is replaced.
TEST_F(SignInTest, ThePlayersOwnIdStays) {
    constexpr char k_key[] = "userService_UserId", k_knownDuplicate[] = "521214d453fe36d20ac094dec9916bbd";
    // Plays two starts and tells which id the second one has. The first can have its id
    // overwritten by the given one, while an empty text leaves its own in place. The ids are
    // handed over through files in the data folder.
    const auto idOfNextStart = [&](const std::string& stored) {
        PlayEarlier([&] {
            Start();
            if (!stored.empty()) VGServices::GetDB()->SetString(k_key, stored, true);
            engine::Files::Write(DataFolder() / "id", VGServices::GetDB()->GetString(k_key));
        });
        PlayEarlier([&] {
            Start();
            engine::Files::Write(DataFolder() / "next_id", VGServices::GetDB()->GetString(k_key));
        });
        return engine::Files::Read(DataFolder() / "next_id");
    };
    const std::string id = idOfNextStart("");
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), std::string::npos);
    EXPECT_EQ(id.size(), 32u);
    // Has to be read before the next call of idOfNextStart, which writes the same file again.
    EXPECT_EQ(id, engine::Files::Read(DataFolder() / "id"));
    // The duplicate is stored during one start and must be gone at the next, so the replacement
    // happens while starting.
    EXPECT_NE(idOfNextStart(k_knownDuplicate), k_knownDuplicate);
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
        // The state sent with the question comes back unchanged, unless changesState is set to
        // pretend that the answer belongs to another login.
        done({.userId = "a1",
              .fullName = {"", "Dare", "", "Devi", ""},
              .state = changesState ? "another" : question.state});
    }
};

TEST_F(SignInTest, AppleFallsBackToAskingAndTellsEveryFailure) {
    constexpr char k_domain[] = "com.apple.AuthenticationServices.AuthorizationError";
    const AppleError cancelled{.code = 1001, .domain = k_domain}, failed{.code = 1004, .domain = k_domain};
    struct Case {
        std::optional<AppleError> quickError, error;
        bool changesState;
        std::string heard;
        int logins;
    };
    // Only a quick login that failed leads to the full one; a cancelled one ends there. In the
    // fourth row the quick login fails with 1004, the full one is then cancelled with 1001, and so
    // one login is counted and the cancelling is told.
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
    // The event adds the name of the error after the callback has added its word, so the expected
    // texts also fix the order in which the two are told.
    apple.OnError += [&](const AppleSignInErrorEventArgs& error) { heard += engine::EnumName(error.Error); };
    for (const Case& c : cases) {
        auto scripted = std::make_unique<ScriptedApple>();
        // Ownership passes to the platform below, so this reference is good only until the next
        // round puts another provider in its place.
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
    // The last round failed, so this name is kept from an earlier success. The empty middle part
    // leaves two spaces, while the empty outer parts leave none.
    EXPECT_EQ(apple.GetMe()->Name, "Dare  Devi"); // as Apple's parts are joined
}

// Limits the use of data, and signs in as a test wants it.
struct ScriptedFacebook : platform::FacebookSdk {
    // Only a reference, so the text must outlive this object, which the platform owns once it is
    // put to use.
    std::string& heard;
    std::optional<platform::FacebookLogin> login;
    bool changesNonce = false;

    explicit ScriptedFacebook(std::string& heard) : heard(heard) {}
    void Initialize(std::function<void()> done) override { done(); }
    bool IsInitialized() const override { return true; }
    void LogIn(const Question& question, std::function<void(const Outcome&)> done) override {
        // Permissions, limits and nonce are taken over from the question, so the login shows
        // exactly what the service asked for.
        login = platform::FacebookLogin{
            "token", "f1", "Dare", "", question.permissions, question.isLimited, question.nonce};
        if (changesNonce) login->nonce = "another";
        done({});
    }
    void LogOut() override { login.reset(); }
    const platform::FacebookLogin* Current() const override { return login ? &*login : nullptr; }
    void AskFriends(const std::string&, std::function<void(const std::vector<std::string>&)>) override {}
    void SetDataProcessingOptions(const std::vector<std::string>& options, int country, int state) override {
        // One call gives the first option in brackets, then country and state, then a space, as in
        // "[LDU]1,1000 ".
        heard += "[" + (options.empty() ? "" : options[0]) + "]" + std::to_string(country) + "," +
                 std::to_string(state) + " ";
    }
};

// Stands for a player who refused Apple's question about tracking; the rest stays as in the real
// service.
struct RefusedTracking : OMBVCoreComplianceService {
    bool IsAppleAppTrackingTransparencyConsentDeniedOrRestricted() const override { return true; }
};
struct NobodyAsked : AbstractService, IComplianceService {
    void ShowPrivacyPolicySettings() override {}
    ConsentStatus GetGDPRConsentStatus() const override { return ConsentStatus::NoResponse; }
    ConsentStatus GetCCPAConsentStatus() const override { return ConsentStatus::NoResponse; }
    engine::Promise<bool> SetKvdAndSyncConsentIfNecessary(const std::string&) override { return {}; }
};

TEST_F(SignInTest, WhoRefusesToBeTrackedSignsInWithLimits) {
    std::string heard;
    auto scripted = std::make_unique<ScriptedFacebook>(heard);
    ScriptedFacebook& sdk = *scripted;
    // The scripted SDK is in place before the service is made and loaded, so the service doesn't
    // meet another one.
    platform::FacebookSdk::Use(std::move(scripted));
    const auto facebook =
        std::make_shared<FacebookService>(std::vector<std::string>{"public_profile", "user_friends"});
    ServiceLocator::Instance().LoadServices(
        ServiceMap()
            .Add<IPersistencyService>(
                std::make_shared<PersistencyService>(std::make_shared<PlayerPrefsAdapter>()))
            .Add<IOMBVPersonalDataAccessService>(std::make_shared<OMBVPersonalDataAccessService>())
            .Add<IOMBVCoreComplianceService>(std::make_shared<RefusedTracking>())
            .Add<IComplianceService>(std::make_shared<NobodyAsked>())
            .Add<IFacebookService>(facebook));
    LoginFailureReason reason = LoginFailureReason::None;
    const auto logIn = [&] { facebook->Login({}, [&](LoginFailureReason why) { reason = why; }); };
    logIn();
    EXPECT_EQ(reason, LoginFailureReason::None);
    // The limited login may not ask for friends: of the two permissions given to the service only
    // the profile is left.
    EXPECT_EQ(sdk.login->permissions, std::vector<std::string>{"public_profile"});
    EXPECT_EQ(facebook->GetMe()->Name, "Dare"); // nobody else was asked
    EXPECT_TRUE(facebook->GetCurrentToken()->isLimitedLogin);

    const std::string nonce = sdk.login->nonce;
    // The login succeeds for the SDK, but its nonce isn't the one that was asked with, so the
    // service has to refuse it.
    sdk.changesNonce = true; // an answer to another question
    logIn();
    EXPECT_EQ(reason, LoginFailureReason::RequestNonceNotMatched);
    sdk.changesNonce = false;
    logIn();
    // A nonce is good for one login only, so a later one must not repeat the first.
    EXPECT_NE(sdk.login->nonce, nonce);
}

TEST_F(SignInTest, FacebookHearsWhenACalifornianRefusesAndWhenHeAgreesAgain) {
    Start();
    std::string heard;
    // Put in place after the start, so only what is told from here on is heard.
    platform::FacebookSdk::Use(std::make_unique<ScriptedFacebook>(heard));
    const auto answer = [](ConsentStatus status) {
        // The status is stored before the event is raised, because the event itself carries no
        // status.
        VGServices::GetDB()->SetInt("ccpa_status", int(status));
        ServiceLocator::Instance().GetService<IComplianceService>().OnCCPAConsentChanged({});
    };
    answer(ConsentStatus::Accept);
    EXPECT_EQ(heard, "");
    answer(ConsentStatus::Deny);
    answer(ConsentStatus::Accept);
    answer(ConsentStatus::Accept);
    // The first consent says nothing, as no limit was set before. Refusing sets the limit, the
    // next consent lifts it with an empty option and zeros, and repeating that consent adds
    // nothing.
    EXPECT_EQ(heard, "[LDU]1,1000 []0,0 ");
}

} // namespace
} // namespace game
