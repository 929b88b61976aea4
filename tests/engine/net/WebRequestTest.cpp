#include "engine/base/Errors.h"
#include "engine/base/MainThread.h"
#include "engine/net/HttpServer.h"
#include "engine/object/Promise.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
namespace {

using namespace std::chrono_literals;

HttpReply Answer(const HttpCall& call) {
    if (call.path == "/slow") std::this_thread::sleep_for(400ms);
    if (call.path == "/echo")
        return {200, call.method + " " + call.headers.GetOr("x-order", "") +
                         call.headers.GetOr("content-type", "-") + " " + call.body};
    return call.path == "/missing" ? HttpReply{404, "nothing here"} : HttpReply{200, "good"};
}

struct WebRequestTest : testing::Test {
    HttpServer server{Answer};

    template <class Done> void RunFramesUntil(Done done) {
        const auto end = std::chrono::steady_clock::now() + 60s;
        while (!done() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(1ms);
            MainThread::RunPosted();
        }
    }
};

TEST_F(WebRequestTest, TellsTheFourOutcomesApart) {
    std::map<std::string, WebResponse> answers;
    int calls = 0;
    const auto send = [&](const std::string& name, const std::string& url, float timeout = 30) {
        SendWebRequest({.url = url, .timeout = timeout}, [&, name](const WebResponse& response) {
            EXPECT_TRUE(MainThread::IsCurrent());
            answers[name] = response;
            ++calls;
        });
    };
    int closedPort;
    {
        closedPort = HttpServer(Answer).Port();
    }
    send("closed", "http://127.0.0.1:" + std::to_string(closedPort));
    send("missing", server.Address() + "/missing");
    send("slow", server.Address() + "/slow", 0.1f);
    send("good", server.Address() + "/");
    std::this_thread::sleep_for(50ms);
    EXPECT_EQ(calls, 0) << "answers wait for a frame";
    EXPECT_TRUE(IsWaitingForWeb());
    RunFramesUntil([&] { return calls == 4; });
    EXPECT_FALSE(IsWaitingForWeb());

    EXPECT_TRUE(answers["closed"].isNetworkFailure);
    EXPECT_FALSE(answers["closed"].isTimeout);
    EXPECT_EQ(answers["missing"].status, 404);
    EXPECT_EQ(answers["missing"].body, "nothing here");
    EXPECT_TRUE(answers["missing"].IsHttpError());
    EXPECT_TRUE(answers["slow"].isNetworkFailure && answers["slow"].isTimeout);
    EXPECT_TRUE(answers["good"].IsSuccess());
    EXPECT_EQ(answers["good"].body, "good");
    EXPECT_EQ(answers["good"].Header("content-type"), "application/json");
}

TEST_F(WebRequestTest, RefusesAnswersThatAreTooLarge) {
    const auto cut = FetchWeb({.url = server.Address(), .mostBytes = 3}),
               whole = FetchWeb({.url = server.Address(), .mostBytes = 4});
    RunFramesUntil([&] { return cut.IsSettled() && whole.IsSettled(); });
    EXPECT_TRUE(cut.Value().isNetworkFailure);
    EXPECT_EQ(cut.Value().body, "") << "nobody must read it";
    EXPECT_EQ(whole.Value().body, "good");
}

TEST_F(WebRequestTest, AServerThatCantSayWhatItReadsGoesOn) {
    HttpServer confused(Answer,
                        {.mostBytes = [](const HttpCall&) -> std::size_t { throw InvalidOperation("?"); }});
    const auto answer = FetchWeb({.url = confused.Address()});
    RunFramesUntil([&] { return answer.IsSettled(); });
    EXPECT_EQ(answer.Value().status, 503);
}

TEST_F(WebRequestTest, WhoSendsTooMuchIsHeardOutAndLeftAtOnce) {
    const auto numLines = [] {
        std::size_t lines = 0;
        for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd"))
            lines += std::filesystem::is_socket(entry.status());
        return lines;
    };
    HttpServer strict(Answer, {.mostBytes = [](const HttpCall&) { return std::size_t(10); }});
    const std::size_t before = numLines();
    const int line = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(std::uint16_t(strict.Port()))};
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    ASSERT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    std::string asked = "POST / HTTP/1.1\r\nContent-Length: 9000000\r\n\r\n";
    asked.resize(9'000'000, ' ');
    for (std::string_view rest = asked; !rest.empty();) {
        const ssize_t sent =
            send(line, rest.data(), std::min<std::size_t>(rest.size(), 100'000), MSG_NOSIGNAL);
        ASSERT_GT(sent, 0) << "with " << rest.size() << " bytes to go";
        rest.remove_prefix(std::size_t(sent));
    }
    char answer[13] = "";
    EXPECT_EQ(recv(line, answer, 12, MSG_WAITALL), 12);
    EXPECT_STREQ(answer, "HTTP/1.1 413");
    close(line);
    RunFramesUntil([&] { return numLines() == before; });
    EXPECT_EQ(numLines(), before) << "though nobody else calls";
}

TEST_F(WebRequestTest, SendsMethodHeadersAndBytes) {
    const std::string body("a\0b", 3);
    const auto put = FetchWeb({.url = server.Address() + "/echo",
                               .method = "PUT",
                               .headers = {{"X-Order", "1"}, {"Content-Type", "text/x"}},
                               .body = body});
    const auto post = FetchWeb({.url = server.Address() + "/echo", .method = "POST"});
    RunFramesUntil([&] { return put.IsSettled() && post.IsSettled(); });
    EXPECT_EQ(put.Value().body, "PUT 1text/x " + body);
    EXPECT_EQ(post.Value().body, "POST - ");
}

TEST_F(WebRequestTest, AnAbandonedRequestNeverAnswers) {
    bool isAnswered = false;
    SendWebRequest({.url = server.Address() + "/"}, [&](const WebResponse&) { isAnswered = true; }).Abandon();
    const auto later = FetchWeb({.url = server.Address() + "/slow"});
    RunFramesUntil([&] { return later.IsSettled(); });
    EXPECT_FALSE(isAnswered);
}

} // namespace
} // namespace engine
