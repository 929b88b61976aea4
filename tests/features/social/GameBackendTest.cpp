/*
 * Checks the game's backend service against the local server, from signing in and storing values
 * to the events and requests of its modules. Outcome turns a pair of callbacks into text, "ok" for
 * success and the error's message otherwise, so one comparison covers both ways. Start comes
 * first, and ConnectBackend has to follow before anything can be stored. Lost, refused or odd
 * replies are queued with LocalServer::Next right before the request that shall meet them.
 */
#include "features/social/backend/CommonGBSModule.h"
#include "features/social/backend/HCSocialGBSModule.h"
#include "features/social/backend/IdLinkEvent.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "tests/HeardEvents.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

class GameBackendTest : public SocialTest {
protected:
    // A key that holds nothing is a success with nullopt, while a failed read fails the test.
    // Callers can therefore take nullopt to mean that nothing is stored.
    std::optional<std::string> Stored(const std::string& key) {
        std::optional<std::string> found;
        EXPECT_EQ(Outcome([&](Done done, Failed failed) {
                      Saves().GetData(
                          key,
                          [&found, done](const std::string&, const std::optional<std::string>& value) {
                              found = value;
                              done();
                          },
                          failed);
                  }),
                  "ok");
        return found;
    }
    // Counts in the server's own list of calls, so it tells what really went out and not what the
    // game believes it sent.
    static int EventsSent() {
        const auto calls = platform::LocalServer::Calls();
        return int(std::count(calls.begin(), calls.end(), "POST /backend/event"));
    }
};

TEST_F(GameBackendTest, PartsJoinWhatIsStored) {
    Start();
    EXPECT_TRUE(VGServices::InitBackendService());
    // A second call must not set the service up again, and says so with false.
    EXPECT_FALSE(VGServices::InitBackendService());
    EXPECT_EQ(Store("notes", "{}"), "You must authenticate to the backend service first");
    ConnectBackend();
    EXPECT_EQ(Stored("notes"), std::nullopt);
    EXPECT_EQ(Store("notes", R"({"a":"1"})"), "ok");
    const auto storePart = [&](const std::string& part) {
        return Outcome(
            [&](Done done, Failed failed) { Saves().SetDataPartially("notes", part, done, failed); });
    };
    // A part is merged into the stored object, so "a" stays beside "b". A whole Store replaces
    // everything and takes plain text as well, as "no object" shows.
    EXPECT_EQ(storePart(R"({"b":"2"})"), "ok");
    EXPECT_EQ(Stored("notes"), R"({"a":"1","b":"2"})");
    EXPECT_EQ(Store("notes", "no object"), "ok");
    EXPECT_EQ(Stored("notes"), "no object");
    EXPECT_EQ(Outcome([&](Done done, Failed failed) { Saves().ClearData("notes", done, failed); }), "ok");
    EXPECT_EQ(Stored("notes"), std::nullopt);

    // Nameless members would hide the others, and what is no game must not take a game's place.
    EXPECT_EQ(Store("notes", R"({"a":"1"})"), "ok");
    EXPECT_NE(storePart(R"({"":"2"})"), "ok");
    EXPECT_EQ(Stored("notes"), R"({"a":"1"})");
    SignInToFacebook("dare");
    EXPECT_EQ(SyncWithFacebook(), "");
    // This key is checked for a real game, unlike "notes", which took any text above.
    EXPECT_NE(Store("save_data", "no game"), "ok");
    EXPECT_EQ(Stored("save_data"), std::nullopt);

    // Without a namespace of its own a call uses this one, so "1" goes to n_k. The given "m" goes
    // before it, so "2" goes to m_k, and Store writes "3" to the plain k. Read in that order they
    // make "123".
    Saves().Namespace = "n";
    Outcome([&](Done done, Failed failed) { Saves().SetData("k", "1", std::nullopt, done, failed); });
    Outcome([&](Done done, Failed failed) { Saves().SetData("k", "2", "m", done, failed); });
    EXPECT_EQ(Store("k", "3"), "ok");
    EXPECT_EQ(Stored("n_k").value_or("") + Stored("m_k").value_or("") + Stored("k").value_or(""), "123");
}

TEST_F(GameBackendTest, TheFirstDeviceIdStaysAndThePlayerIsMappedOnce) {
    PlayEarlier([&] {
        Start();
        // Set before connecting, so the service finds an id and must keep it instead of making a
        // new one.
        VGServices::GetDB()->SetString("gamesparksDeviceID", "an older one");
        ConnectBackend();
        EXPECT_TRUE(Comes([] { return VGServices::GetDB()->GetBool("gamesparksOmbreviaMappingSucceeded"); }));
        EXPECT_EQ(EventsSent(), 1);
    });
    Start();
    ConnectBackend();
    // Gives a needless second mapping time to be sent before the events are counted. The stored
    // mark from the earlier run is what keeps the number at 0.
    Run(1);
    EXPECT_EQ(EventsSent(), 0);
    EXPECT_EQ(VGServices::GetDB()->GetString("gamesparksDeviceID"), "an older one");
    const auto* module = VGServices::GetGameBackendService()->GetModule<AuthenticationGBSModule>();
    EXPECT_EQ(VGServices::GetDB()->GetString("gamesparksPlayerID"), module->PlayerId());
}

TEST_F(GameBackendTest, ALostLineIsToldAndComesBack) {
    Start();
    ConnectBackend();
    std::string heard;
    // The player is signed in already, so the first callback comes at once, without waiting. Both
    // callbacks stay registered: they hear of the loss and of the next sign-in later on.
    VGServices::GetGameBackendService()->GetModule<AuthenticationGBSModule>()->Authenticate(
        [&] { heard += "in "; }, [&](const GameBackendServiceException& error) { heard += error.what(); });
    EXPECT_EQ(heard, "in ");
    // Storing uses up three of the four cuts and fails, and the last one is left for whatever the
    // service sends next.
    platform::LocalServer::Next("/backend", {.cutAfter = 0, .times = 4}); // three tries for one request
    EXPECT_NE(Store("notes", "1"), "ok");
    EXPECT_TRUE(Comes([&] { return heard == "in GameSparks core is not available yet!in "; })) << heard;
    EXPECT_EQ(Store("notes", "1"), "ok");
}

TEST_F(GameBackendTest, ASignInThatABusyServerRefusedIsTriedAgain) {
    constexpr int k_busy = 503;
    Start();
    // Five refusals are queued, so the sixth sign-in is the first to get a real answer. No
    // expectation follows, as ConnectBackend is what has to see it through.
    platform::LocalServer::Next("/backend/login", {.says = engine::HttpReply{.status = k_busy}, .times = 5});
    ConnectBackend();
}

// "Nothing is stored" would make the game write over what is.
TEST_F(GameBackendTest, AReplyThatCantBeReadIsNoEmptyOne) {
    Start();
    ConnectBackend();
    SignInToFacebook("dare");
    const std::string token = VGServices::GetFacebookAdapter()->GetCurrentAccessToken();
    // A result without data, an empty object, broken JSON and a reported error: each must count as
    // a failed read, never as an account without a game.
    for (const char* reply :
         {R"({"scriptData": {"result": {}}})", "{}", "[", R"({"errors": {"result": {"type": "x"}}})"}) {
        platform::LocalServer::Next("/backend/event", {.says = engine::HttpReply{.body = reply}});
        EXPECT_NE(SyncWithFacebook(), "") << reply;
    }
    for (const char* reply : {"{}", "["}) {
        platform::LocalServer::Next("/backend/event", {.says = engine::HttpReply{.body = reply}});
        EXPECT_NE(Store("notes", "1"), "ok") << "the copy would lack it for good";
    }
    // With the odd replies used up the same call works, so none of them has left the service
    // stuck.
    EXPECT_EQ(SyncWithFacebook(), "");
    // Failed requests are logged too, and the access token must not get into the log with them.
    EXPECT_EQ(LogText().find(token), std::string::npos);
}

TEST_F(GameBackendTest, TheCommonModuleTellsTimeAddressAndSettings) {
    Start();
    ConnectBackend();
    auto& common = *VGServices::GetGameBackendService()->GetModule<CommonGBSModule>();
    std::string payload, address, version;
    common.GetCurrentServerUTC(
        "mine",
        [&](const std::string& told, auto seconds, auto) { payload = told + (*seconds > 0 ? "+" : "-"); },
        {});
    common.GetClientIp([&](const std::string&, const std::string& ip) { address = ip; }, {});
    common.GetApplicationSettings(
        "halcyraa", [&](const RemoteApplicationSettings& settings) { version = settings.currentVersion; },
        {});
    // The three answers may come in any order, so each is waited for. Together they read "mine+",
    // the address, a space and the version.
    EXPECT_TRUE(Comes([&] { return !payload.empty() && !address.empty() && !version.empty(); }));
    EXPECT_EQ(payload + address + " " + version, "mine+127.0.0.1 0.0.0");
}

TEST_F(GameBackendTest, RequestsOfTheOlderSocialModuleAreCheckedBeforeTheyGo) {
    Start();
    ConnectBackend();
    auto& module = *VGServices::GetGameBackendService()->GetModule<HCSocialGBSModule>();
    // Takes the request as a copy, so the callbacks set here don't stay in the caller's request,
    // which is used again.
    const auto outcomeOf = [&](BlockPlayerRequest request) {
        return Outcome([&](Done done, Failed failed) {
            request.SuccessCallback = [done](const BaseHCGBSResponse& response) {
                EXPECT_EQ(response.Status, "s");
                done();
            };
            request.ErrorCallback = failed;
            module.Send(request);
        });
    };
    BlockPlayerRequest request;
    EXPECT_EQ(outcomeOf(request),
              "Request cannot be valdiated. [module:HCSocialGBSModule][request:BlockPlayerRequest]");
    request.VGClientIDToBlock = "them";
    // The outer status "s" is the one that counts. The inner "other" must not take its place, and
    // the unknown member "more" must do no harm.
    platform::LocalServer::Next("/backend/event", {.says = engine::HttpReply{.body = R"(
        {"scriptData": {"result": {"status": "s", "data": {"responseData": {"status": "other", "more": 1}}}}})"}});
    EXPECT_EQ(outcomeOf(request), "ok");
    // Only one reply was queued, so this time the local server answers by itself, with an error.
    EXPECT_TRUE(outcomeOf(request).starts_with("Finished calling BlockPlayer with error! Error details: {"));
    EXPECT_EQ(engine::ToJson(request).size(), 3u); // no callbacks
}

TEST_F(GameBackendTest, AnIdIsToldWhenItIsNew) {
    // Has to exist before the first id is linked, or it would miss events.
    const HeardEvents heard;
    // Four calls tell of two ids: the repeated "a" and the empty one are passed over. The device
    // id below is told each time, so "d" is heard twice.
    for (const char* id : {"a", "a", "", "b"}) IdLinkEvent::LinkFacebook(id);
    IdLinkEvent::LinkDeviceId("d");
    IdLinkEvent::LinkDeviceId("d");
    EXPECT_EQ(heard.With("linked_id"), "link_id:a link_id:b link_id:d link_id:d ");
}

} // namespace
} // namespace game
