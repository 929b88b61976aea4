#include "engine/json/Json.h"
#include "engine/net/HttpServer.h"
#include "engine/object/Promise.h"
#include "platform/server/LocalServer.h"
#include "tests/GameTest.h"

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
        if (call.path == "/device" && isEndless)
            return HttpReply{.more = [] { return std::optional(std::string(1 << 20, ' ')); }};
        if (call.path == "/device") {
            secret = engine::ParseJson(call.body).at("secret");
            return HttpReply{.body = R"({"session": "s"})"};
        }
        others += call.path + call.headers.GetOr("x-session", "");
        return HttpReply{.status = leadsTo.empty() ? 200 : 307,
                         .contentType = "text/plain\r\nLocation: " + leadsTo};
    }};
    std::mutex mutex;
    std::string secret, others, leadsTo;
    bool isEndless = false;
};

class ServerSessionTest : public GameTest {
protected:
    enum Outcome { Answered, Refused, TimedOut };
    // In a program of its own.
    Outcome Ask(const std::string& server) {
        const pid_t game = fork();
        if (game == 0) {
            setenv("HALCYRA_SERVER", server.c_str(), 1);
            const auto answer = engine::FetchWeb({.url = LocalServer::Address() + "/time", .timeout = 5});
            while (!answer.IsSettled()) {
                Frames();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            _exit(answer.Value().IsSuccess() ? Answered : answer.Value().isTimeout ? TimedOut : Refused);
        }
        int result = -1;
        waitpid(game, &result, 0);
        EXPECT_TRUE(WIFEXITED(result));
        return Outcome(WEXITSTATUS(result));
    }
};

TEST_F(ServerSessionTest, NoServerLearnsWhatOpensAnother) {
    ForeignServer first, second;
    EXPECT_EQ(Ask(first.server.Address()), Answered);
    EXPECT_EQ(Ask(second.server.Address()), Answered);
    EXPECT_NE(first.secret, second.secret);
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
    EXPECT_EQ(Ask(hostile.server.Address()), Refused);
}

} // namespace
} // namespace platform
