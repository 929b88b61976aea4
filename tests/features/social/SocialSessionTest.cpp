/*
 * Drives the social session against a local server and counts the sign-in requests it receives,
 * which shows when a stored login is used again and when a new one is made. Several tests play an
 * earlier run inside PlayEarlier and then call Start again, so the second start meets the data the
 * first one left. Answers come asynchronously, so the tests wait with Comes for a condition before
 * they look at a promise or a count. The last test needs no server, as it hands reply texts
 * straight to the RPC parser.
 */
#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "tests/SocialTest.h"

namespace game {
namespace {

class SocialSessionTest : public SocialTest {
protected:
    // The whole entry has to match, so counting "session" leaves out longer paths that merely
    // contain the word.
    static int Count(const std::string& call) {
        const auto calls = platform::LocalServer::Calls();
        return int(std::count(calls.begin(), calls.end(), "POST /social/" + call));
    }
    static VGNakamaSessionApi& Session() { return *VGServices::nakamaSession; }
    bool SignsIn() {
        return Comes([] { return Session().isAuthenticated(); });
    }
};

TEST_F(SocialSessionTest, AllShareOneLoginAndTheNextStartGoesOnWithIt) {
    PlayEarlier([&] {
        Start(); // the friend service signs in
        // Asks for a login of its own after the friend service has begun one; both have to end in
        // the single session request counted below.
        const auto other = Session().Authenticate();
        EXPECT_TRUE(Comes([&] { return other.IsSettled(); }));
        EXPECT_EQ(other.Value(), RpcResponseCode::Success);
        EXPECT_EQ(Count("session"), 1);
        EXPECT_EQ(Count("rpc/set_ombrevia_id"), 1);
    });
    Start();
    EXPECT_TRUE(SignsIn());
    // The earlier run counted one session request and this one counts none, so the stored login
    // was used again.
    EXPECT_EQ(Count("session"), 0);
}

TEST_F(SocialSessionTest, WhenTheAccountIsGoneTheDeviceSignsInAnew) {
    PlayEarlier([&] {
        Start();
        EXPECT_TRUE(SignsIn());
    });
    // Refuses the stored login once, so exactly one new session request has to follow.
    platform::LocalServer::Next("/social/account", {.says = engine::HttpReply{403, R"({"code": 5})"}});
    Start();
    EXPECT_TRUE(SignsIn());
    EXPECT_EQ(Count("session"), 1);
}

// Both were refused, one of them hears of it late.
TEST_F(SocialSessionTest, WhoeverIsRefusedSharesTheNewSession) {
    engine::Promise<> isLate;
    // Holds back the answer for notifications until isLate is resolved, so that the two refusals
    // arrive at different times.
    HoldAnswers("/social/notifications", isLate);
    Start();
    EXPECT_TRUE(SignsIn());
    for (const char* call : {"/social/friends", "/social/notifications"})
        platform::LocalServer::Next(call, {.says = engine::HttpReply{403, R"({"code": 16})"}});
    const auto friends = Session().Call("friends", {{"limit", 1}});
    const auto mail = Session().Call("notifications", {{"limit", 1}});
    EXPECT_TRUE(Comes([&] { return friends.IsSettled(); }));
    // By now the friends call has settled, so this refusal concerns a session that has already
    // been replaced.
    isLate.Resolve();
    EXPECT_TRUE(Comes([&] { return mail.IsSettled(); }));
    EXPECT_FALSE(friends.IsRejected() || mail.IsRejected());
    // One request comes from the start and one from the shared renewal. A third would mean that
    // the late refusal had thrown the new session away.
    EXPECT_EQ(Count("session"), 2);
}

TEST_F(SocialSessionTest, AClockThatIsYearsAheadLocksNobodyOut) {
    engine::Clock::Set(engine::DateTime(2060, 1, 1));
    Start();
    EXPECT_TRUE(SignsIn());
}

// What is over is settled before the server answers anybody.
TEST_F(SocialSessionTest, NobodyWaitsForADamagedCompetition) {
    PlayEarlier([&] {
        Start();
        EXPECT_TRUE(SignsIn());
    });
    engine::SqliteConnection data(DataFolder() / "server.db");
    // The order matters: the scores need the competition 'fires' and are inserted once for each
    // player, the new player 9 included. The score is the largest signed 64-bit number, so adding
    // anything to it would overflow.
    for (const char* damage :
         {"INSERT INTO competitions VALUES ('lanterns', 'lanterns', 0, 'x', 'x', 0, 0, NULL)",
          "INSERT INTO competitions VALUES ('fires', 'fires', 0, '{}', '{}', 0, 0, NULL)",
          "INSERT INTO players (id, social_id, created, seen) VALUES (9, 'anna', 0, 0)",
          "INSERT INTO scores (competition, player, den, score, created, changed) "
          "SELECT 'fires', id, 'den', 9223372036854775807, 0, 0 FROM players"})
        data.Execute(damage);
    Start();
    EXPECT_TRUE(SignsIn());
}

struct Camp {
    std::string name;
    FIELDS(Camp, name)
};

TEST_F(SocialSessionTest, EveryReplyHasACode) {
    // An empty reply counts as success with default data. Text that is not JSON, or a string where
    // the payload should be an object, gives InvalidResponse, and the status 7 becomes Undefined.
    const struct {
        const char* reply;
        RpcResponseCode code;
        const char* name;
    } cases[] = {
        {"", RpcResponseCode::Success, ""},
        {"no reply", RpcResponseCode::InvalidResponse, ""},
        {R"({"status_code": 1, "payload": {"name": "Dare"}})", RpcResponseCode::Success, "Dare"},
        {R"({"status_code": -1030})", RpcResponseCode::TagNotFound, ""},
        {R"({"status_code": 1, "payload": "abc"})", RpcResponseCode::InvalidResponse, ""},
        {R"({"status_code": 7})", RpcResponseCode::Undefined, ""},
    };
    for (const auto& [reply, code, name] : cases) {
        const auto response = RpcResponse<Camp>::Deserialize(std::string(reply));
        EXPECT_EQ(response.ResponseCode, code) << reply;
        EXPECT_EQ(response.Data.name, name);
    }
    // With no session the result is there at once, so its value is read without waiting.
    const auto without = VGNakamaSessionApi::SendRpcAsync<Camp>(nullptr, "camp", {});
    EXPECT_EQ(without.Value().ResponseCode, RpcResponseCode::InvalidSession);
}

} // namespace
} // namespace game
