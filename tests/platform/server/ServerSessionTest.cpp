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
};

class ServerSessionTest : public GameTest {
protected:
    // In a program of its own. True when the request succeeded.
    bool Ask(const std::string& server) {
        const pid_t game = fork();
        if (game == 0) {
            setenv("HALCYRA_SERVER", server.c_str(), 1);
            const auto answer = engine::FetchWeb({.url = LocalServer::Address() + "/time", .timeout = 5});
            while (!answer.IsSettled()) {
                Frames();
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
            _exit(answer.Value().IsSuccess() ? 0 : 1);
        }
        int result = -1;
        waitpid(game, &result, 0);
        return result == 0;
    }
};

TEST_F(ServerSessionTest, NoServerLearnsWhatOpensAnother) {
    ForeignServer first, second;
    EXPECT_TRUE(Ask(first.server.Address()));
    EXPECT_TRUE(Ask(second.server.Address()));
    EXPECT_NE(first.secret, second.secret);
    const std::string before = std::exchange(first.secret, "");
    EXPECT_TRUE(Ask(first.server.Address()));
    EXPECT_EQ(first.secret, before) << "there the player stays who he is";

    second.others = "";
    first.leadsTo = second.server.Address();
    EXPECT_FALSE(Ask(first.server.Address()));
    EXPECT_EQ(second.others, "") << "session and body go nowhere else";
}

} // namespace
} // namespace platform
