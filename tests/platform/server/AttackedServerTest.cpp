// What others may do to the server, and to each other. tools/attack_server.py measures how it bears more of
// it.
#include "platform/server/Accounts.h"
#include "tests/GameTest.h"
#include "tests/platform/server/Stranger.h"

#include <thread>

namespace platform {
namespace {

using engine::Json;

// Passes an empty value in order to read the player's attributes without adding to them. A player
// counts as missed as soon as a note named "friend" is among them.
bool IsMissed(ServerCall& call, std::int64_t player) {
    return Accounts::NoteAttributes(call.data, player, Json()).contains("friend");
}
// Counts the players whom the server lets go. It is never set back, so the 1 expected at the end
// needs that no other test makes the server forget somebody.
int s_numLetGo = 0;
const PlayerTies s_testTies({.letGo = [](ServerCall&, std::int64_t) { ++s_numLetGo; }, .misses = IsMissed});

// Set while requests are handled and read from other threads, hence atomic. Both go from false to
// true once and stay so.
std::atomic<bool> s_isSlowAtWork = false, s_isNoted = false;
ServerReply Note(ServerCall& call) {
    s_isNoted = true;
    return Accounts::NoteAttributes(call.data, call.player, call.body);
}
const ServerRequest s_note("POST", "/test/note", Note);

ServerReply ForgetOldPlayers(ServerCall& call) {
    Accounts::ForgetOldPlayers(call);
    return Json::object();
}
// Public, so that a stranger who never began may ask for it, as the last test does.
const ServerRequest s_forget("POST", "/test/forget", ForgetOldPlayers, {.isPublic = true});

// Keeps its own request open until a note has come through, and answers whether one did. If the
// server handled one request after the other, the note would wait for this one; the loop then
// gives up after a minute or so, 60,000 rounds of a millisecond, and the answer is false.
ServerReply WorkUntilOthersWereAnswered(ServerCall&) {
    s_isSlowAtWork = true;
    for (int i = 0; i < 60'000 && !s_isNoted; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return Json(s_isNoted.load());
}
const ServerRequest s_slow("POST", "/test/slow", WorkUntilOthersWereAnswered, {.hasOwnSteps = true});

ServerReply TellForEver(ServerCall&) {
    // There is always a next piece, if an empty one, so this answer never comes to its end.
    return engine::HttpReply{.more = [] { return std::optional<std::string>(""); }};
}
const ServerRequest s_line("GET", "/test/line", TellForEver, {.isPublic = true});

ServerReply TellMuch(ServerCall&) {
    // 70 * 1,048,576 bytes, far more than a connection takes up while nobody reads from it.
    return engine::HttpReply{.body = std::string(70 << 20, 'x')};
}
const ServerRequest s_much("POST", "/test/much", TellMuch, {.isPublic = true, .hasOwnSteps = true});

class AttackedServerTest : public GameTest {
protected:
    // Taken away before a test starts, so that the surroundings can't change what it talks to.
    AttackedServerTest() { unsetenv("HALCYRA_SERVER"); }

    Stranger m_stranger, m_anna{"127.0.0.1"};
};

TEST_F(AttackedServerTest, WhoOnlyHoldsTheLineKeepsNobodyOut) {
    // Each request breaks off inside a header and never becomes complete.
    for (int i = 0; i < 100; ++i) Stranger::Say(m_stranger.Open(), "POST /device HTTP/1.1\r\nCon");
    EXPECT_EQ(m_anna.Begin(), 200);
    EXPECT_EQ(m_stranger.Begin(), 200) << "even from the same address";
}

TEST_F(AttackedServerTest, SlownessFromManyAddressesKeepsNobodyOut) {
    constexpr int k_addresses = 4, k_ofEach = 64;
    // The first kind promises 60,000 bytes and sends one of them, the second asks for the answer
    // without an end. So both reading and writing are held up.
    for (const char* slow :
         {"POST /device HTTP/1.1\r\nContent-Length: 60000\r\n\r\n{", "GET /test/line HTTP/1.1\r\n\r\n"}) {
        for (int i = 0; i < k_addresses * k_ofEach; ++i)
            Stranger::Say(Stranger("127.0.0." + std::to_string(2 + i % k_addresses)).Open(), slow);
        std::this_thread::sleep_for(std::chrono::milliseconds(200)); // until all were heard
        for (int i = 0; i < 3; ++i) EXPECT_EQ(m_anna.Begin(), 200) << slow;
    }
}

TEST_F(AttackedServerTest, WhoReadsNoAnswersGetsNoMore) {
    const int line = m_stranger.Open();
    Stranger::Say(line, "POST /test/much HTTP/1.1\r\n\r\n");
    char first = 0;
    // One byte shows that the answer is on its way. The rest stays unread, and the server has to
    // keep it.
    recv(line, &first, 1, 0);
    EXPECT_EQ(m_stranger.AskWithText("/test/much", "").status, 503) << "memory is everybody's";
    // The refusal concerns the one who left an answer lying, not others who ask for the same.
    EXPECT_EQ(m_anna.AskWithText("/test/much", "").status, 200);
}

TEST_F(AttackedServerTest, SlowWorkKeepsNobodyWaiting) {
    m_stranger.Begin();
    m_anna.Begin();
    Json wasBesideOthers;
    // Needs a thread of its own, since Ask returns with the answer, which here waits for Anna's
    // note.
    std::thread slow([&] { wasBesideOthers = m_stranger.Ask("/test/slow", {}).body; });
    while (!s_isSlowAtWork) std::this_thread::yield();
    // Sent once the slow request is known to be running; earlier it would prove nothing.
    m_anna.Ask("/test/note", {});
    // The thread writes the variable, so it has to end before the value is read.
    slow.join();
    EXPECT_EQ(wasBesideOthers, true);
}

TEST_F(AttackedServerTest, RefusalsDontFillTheLog) {
    // The path also carries the sequence that clears a terminal, which must not reach whoever
    // reads the log.
    for (int i = 0; i < 100; ++i) m_stranger.AskWithText("/secret\x1b[2J", "");
    const std::string log = LogText();
    // A hundred refusals have to share fewer than thirty lines.
    EXPECT_LT(std::count(log.begin(), log.end(), '\n'), 30);
    EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(AttackedServerTest, LargeBodiesAreOnlyReadOfThoseWhoAreKnown) {
    // Builds 100,001 empty lists in about 300 kB: too large for someone unknown, and too many
    // values even for a known player.
    std::string values = "[[]";
    for (int i = 0; i < 100'000; ++i) values += ",[]";
    values += "]";
    EXPECT_EQ(m_stranger.AskWithText("/backend/event", values).status, 413);
    m_stranger.Begin();
    EXPECT_EQ(m_stranger.AskWithText("/backend/event", values).status, 400) << "no game sends so many values";
    // Some 200 kB again, but a single value, which shows that the refusal before was about the
    // number of values and not the size.
    EXPECT_EQ(m_stranger.AskWithText("/backend/event", "{\"" + std::string(200'000, ' ') + "\":0}").status,
              200);
}

TEST_F(AttackedServerTest, NobodyFillsTheDisk) {
    m_stranger.Begin();
    // One such text fits into what a player may store, two don't.
    const std::string large(60'000, 'x');
    EXPECT_EQ(m_stranger.Ask("/test/note", {{"a", large}}).status, 200);
    EXPECT_EQ(m_stranger.Ask("/test/note", {{"b", large}}).status, 413);
    // Two entries are "a" from before and the new "b", so the refused request neither removed nor
    // added anything.
    EXPECT_EQ(m_stranger.Ask("/test/note", {{"b", 1}}).body.size(), 2u) << "what was there stays";

    // True if the server took the game data, which it shows by a reply with scriptData.
    const auto store = [&](const char* key) {
        const Json sent{{"key", "setGameData"}, {"attributes", {{"dataKey", key}, {"dataValue", large}}}};
        return m_stranger.Ask("/backend/event", sent).body.contains("scriptData");
    };
    EXPECT_TRUE(store("a"));
    EXPECT_FALSE(store("b"));

    // Starts at 1, as the stranger already began once above. The loop ends at the first refusal,
    // after twenty new players.
    int numNew = 1;
    while (m_stranger.Begin() == 200) ++numNew;
    EXPECT_EQ(numNew, 20);
    // The limit doesn't reach Anna, who comes from another address.
    EXPECT_EQ(m_anna.Begin(), 200);
}

TEST_F(AttackedServerTest, FriendsDontLearnByWhichNameOneSignsIn) {
    struct Known {
        std::string signIn, id;
    };
    // Takes a player through the whole chain: the sign-in gives a token, the token ties the
    // account to the game, and the session opened after that gives the id by which friends find
    // each other. The profile needs the session's token, so that is set before it.
    const auto enter = [](Stranger& player, const char* name, const char* camp) {
        player.Begin();
        const Json signIn = player.Ask("/signin/facebook", {{"name", name}, {"password", "mellow"}}).body;
        player.Ask("/backend/event",
                   {{"key", "syncDataWithFacebookAuth"}, {"attributes", {{"accessToken", signIn["token"]}}}});
        const Json session = player.Ask("/social/session", {}).body;
        player.socialToken = session["token"];
        player.Ask("/social/rpc/create_profile", {{"display_name", camp}, {"avatar_url", ""}});
        return Known{signIn["token"], session["user_id"]};
    };
    const Known anna = enter(m_anna, "anna@example.org", "Gleam"),
                stranger = enter(m_stranger, "eve", "Shade");
    m_anna.Ask("/social/add_friends", {{"ids", {stranger.id}}});
    m_stranger.Ask("/social/add_friends", {{"ids", {anna.id}}});
    // The friends list is asked for with the token of the sign-in instead of that of the session.
    m_stranger.socialToken = stranger.signIn;
    const Json told = m_stranger.AskWithText("/graph/me/friends", "", "GET").body;
    // The friend appears under the name of her profile, not the one she signs in with.
    EXPECT_EQ(told["data"].at(0)["name"], "Gleam");
}

TEST_F(AttackedServerTest, WrongPasswordsOfAStrangerLockNobodyOut) {
    m_anna.Begin();
    EXPECT_EQ(m_anna.Ask("/signin/facebook", {{"name", "Anna"}, {"password", "mellow"}}).status, 200);
    int refused = 0;
    // Two devices with six tries each make twelve. Ten are let through to the password check and
    // the last two are turned away with 429, so a new device doesn't start a new count.
    for (int device = 0; device < 2; ++device) {
        m_stranger.Begin();
        for (int i = 0; i < 6; ++i)
            refused +=
                m_stranger.Ask("/signin/facebook", {{"name", "Anna"}, {"password", "a"}}).status == 429;
    }
    EXPECT_EQ(refused, 2) << "ten tries, with however many devices";
    m_anna.Begin(); // on a new device
    // The right password still works from Anna's address, although the tries on her name are used
    // up elsewhere.
    EXPECT_EQ(m_anna.Ask("/signin/facebook", {{"name", "Anna"}, {"password", "mellow"}}).status, 200);
}

TEST_F(AttackedServerTest, WrongKindsOfValuesAreNoFaultOfTheServer) {
    m_stranger.Begin();
    // Valid JSON of an unexpected shape has to be answered as the sender's mistake, with 400.
    for (const char* body : {"[]", R"({"e": 5})", R"({"e": {}})"})
        EXPECT_EQ(m_stranger.AskWithText("/analytics/game", body).status, 400) << body;
}

TEST_F(AttackedServerTest, OnlyWhoStayedAwayAndIsMissedByNobodyIsForgotten) {
    Stranger away("127.0.0.1"), friendly("127.0.0.1");
    for (Stranger* player : {&away, &friendly, &m_anna}) player->Begin();
    // This note is what IsMissed looks for, so it protects its player from being forgotten.
    friendly.Ask("/test/note", {{"friend", "Anna"}});
    const Json ids = m_anna.Ask("/push/device", {}).body;
    LocalServer::MoveClock(60 * 86400);
    // This request also counts as a visit, which matters for the second step of the clock.
    EXPECT_EQ(m_anna.Ask("/push/device", {}).body, ids) << "they stay the player's";
    // Now 91 days have passed for the two who stayed away, but 31 since Anna's last request.
    LocalServer::MoveClock(31 * 86400);
    m_stranger.Ask("/test/forget", {});
    EXPECT_EQ(s_numLetGo, 1);
    // A forgotten player is unknown again, whereas the missed one and the one who came back are
    // still let in.
    EXPECT_EQ(away.Ask("/test/note", {}).status, 401);
    EXPECT_EQ(friendly.Ask("/test/note", {}).status, 200);
    EXPECT_EQ(m_anna.Ask("/test/note", {}).status, 200);
}

} // namespace
} // namespace platform
