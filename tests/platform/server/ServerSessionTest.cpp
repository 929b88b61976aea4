/*
 * Checks what a game tells the servers it is sent to, with each game in a process of its own and
 * the servers inside the test. Ask() passes an address over a socket pair to a helper process,
 * which forks a game that requests /time there. The outcome comes back as the game's exit status
 * and then as a message on the same line. ForeignServer meanwhile keeps the secret, the paths and
 * the sessions that reached it, for the test to compare.
 */
#include "engine/json/Json.h"
#include "engine/net/HttpServer.h"
#include "engine/object/Promise.h"
#include "platform/server/LocalServer.h"
#include "tests/GameTest.h"

#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>

namespace platform {
namespace {

using engine::HttpCall;
using engine::HttpReply;

// A server of somebody else's, which notes what it is told.
struct ForeignServer {
    engine::HttpServer server{[this](const HttpCall& call) {
        const std::lock_guard lock(mutex);
        // Hands out a mebibyte of blanks whenever it is asked for more and never says that it is
        // done.
        if (call.path == "/device" && isEndless)
            return HttpReply{.more = [] { return std::optional(std::string(1 << 20, ' ')); }};
        if (call.path == "/device") {
            secret = engine::ParseJson(call.body).at("secret");
            return HttpReply{.body = R"({"session": "s"})"};
        }
        others += call.path + call.headers.GetOr("x-session", "");
        // A 307 tells the client to repeat the request elsewhere with the same method and body.
        // The line break inside the content type is what makes Location a header of its own.
        return HttpReply{.status = leadsTo.empty() ? 200 : 307,
                         .contentType = "text/plain\r\nLocation: " + leadsTo};
    }};
    std::mutex mutex;
    std::string secret, others, leadsTo;
    bool isEndless = false;
};

// Games ask in programs of their own. Those can't begin beside the threads of a server, which may hold any
// lock at that moment: a helper, which is there before all servers, begins them.
class ServerSessionTest : public GameTest {
protected:
    // Doubles as the game's exit status, so the values must stay between 0 and 255.
    enum Outcome { Answered, Refused, TimedOut, Crashed };
    ServerSessionTest() {
        int ends[2];
        // SOCK_SEQPACKET keeps messages apart, so one recv() gives exactly one address or one
        // outcome.
        EXPECT_EQ(socketpair(AF_UNIX, SOCK_SEQPACKET, 0, ends), 0);
        m_line = ends[0];
        m_helper = fork();
        if (m_helper == 0) {
            // If the helper kept its copy of this end, its recv() would never see the line close
            // and the destructor would wait forever.
            close(m_line);
            BeginGames(ends[1]);
        }
        close(ends[1]);
    }
    ~ServerSessionTest() override {
        // Closing comes first, as it is what ends the helper's loop.
        close(m_line);
        waitpid(m_helper, nullptr, 0);
    }

    Outcome Ask(const std::string& server) {
        // Stays as it is when the helper sends nothing back.
        Outcome outcome = Crashed;
        send(m_line, server.data(), server.size(), 0);
        recv(m_line, &outcome, sizeof(outcome), 0);
        return outcome;
    }

private:
    [[noreturn]] void BeginGames(int line) {
        // A longer address would be cut off at 200 bytes.
        char server[200];
        for (ssize_t size; (size = recv(line, server, sizeof(server), 0)) > 0;) {
            const pid_t game = fork();
            // _exit() leaves out the exit handlers and static destructors that the child has
            // inherited from the test.
            if (game == 0) _exit(AskHere(std::string(server, std::size_t(size))));
            int result = -1;
            waitpid(game, &result, 0);
            const Outcome outcome = WIFEXITED(result) ? Outcome(WEXITSTATUS(result)) : Crashed;
            send(line, &outcome, sizeof(outcome), 0);
        }
        _exit(0);
    }
    Outcome AskHere(const std::string& server) {
        // Has to be set before Address() is asked below.
        setenv("HALCYRA_SERVER", server.c_str(), 1);
        const auto answer = engine::FetchWeb({.url = LocalServer::Address() + "/time"});
        while (!answer.IsSettled()) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return answer.Value().IsSuccess() ? Answered : answer.Value().isTimeout ? TimedOut : Refused;
    }

    int m_line = -1;
    pid_t m_helper = -1;
};

TEST_F(ServerSessionTest, NoServerLearnsWhatOpensAnother) {
    ForeignServer first, second;
    EXPECT_EQ(Ask(first.server.Address()), Answered);
    EXPECT_EQ(Ask(second.server.Address()), Answered);
    EXPECT_NE(first.secret, second.secret);
    // Emptied, so that the comparison below can only hold if the next game sends the same secret
    // again.
    const std::string before = std::exchange(first.secret, "");
    EXPECT_EQ(Ask(first.server.Address()), Answered);
    EXPECT_EQ(first.secret, before) << "there the player stays who he is";

    second.others = "";
    first.leadsTo = second.server.Address();
    EXPECT_EQ(Ask(first.server.Address()), Refused);
    EXPECT_EQ(second.others, "") << "session and body go nowhere else";
}

TEST_F(ServerSessionTest, AnAnswerWithoutEndIsNoneAtOnce) {
    ForeignServer hostile;
    hostile.isEndless = true;
    // Refused and not TimedOut: the game must give up because of the size, without waiting for its
    // time to run out.
    EXPECT_EQ(Ask(hostile.server.Address()), Refused);
}

} // namespace
} // namespace platform
