/*
 * Carries a test's wish for lost answers to the server's process: a route registered here receives
 * it over HTTP and sets the fault there.
 */
#include "tests/SocialTest.h"

#include "engine/object/Promise.h"
#include "platform/server/ServerRequest.h"

// The games and their server are different programs.
static platform::ServerReply CutNextAnswers(platform::ServerCall& call) {
    platform::LocalServer::Next(call.Text("path"), {.cutAfter = 0, .times = int(call.Number("times"))});
    return engine::Json::object();
}
static const platform::ServerRequest s_cutNextAnswers("POST", "/test/cut", CutNextAnswers);

void TwoGamesTest::Cut(const std::string& pathStart, int times) {
    const engine::Json fault{{"path", pathStart}, {"times", times}};
    const engine::WebRequest request{.url = platform::LocalServer::Address() + "/test/cut",
                                     .method = "POST",
                                     .body = engine::JsonText(fault)};
    // Waits for the reply, so that the fault is in place before the test sends the requests it is
    // meant for.
    const auto answer = engine::FetchWeb(request);
    EXPECT_TRUE(Comes([&] { return answer.IsSettled(); }));
}
