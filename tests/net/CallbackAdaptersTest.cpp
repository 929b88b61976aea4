#include "engine/net/HttpServer.h"
#include "net/AsyncHttpAdapter.h"
#include "net/ExponentialBackOff.h"
#include "net/rest/AbstractRestAdapter.h"
#include "tests/GameTest.h"

#include <limits>
#include <thread>

namespace game {
namespace {

struct EchoedResponse : RestBaseResponse {
    std::string said;
    FIELDS_WITH_BASE(EchoedResponse, RestBaseResponse, said)
    std::vector<std::string> SignedTexts() const { return {said}; }
};

struct EchoAdapter : AbstractRestAdapter {
    explicit EchoAdapter(const std::string& address) : AbstractRestAdapter({"ECHO-API", "1", address}) {}
    EchoAdapter(const std::string& address, std::string (*secret)())
        : AbstractRestAdapter({.ApiUrl = address, .Secret = secret}) {}
    std::string heard;
    void Ask(const std::string& path, const std::string& proof = {}) {
        DoHttpAdapterPOST<EchoedResponse>(
            {{"said", "hello"}, {"header", proof}}, path,
            [this](const EchoedResponse& response, const std::string& body) {
                heard = response.status + " " + response.said + " in " + body;
            },
            [this](const RestError& error, const std::string& body) {
                heard = "error " + std::to_string(error.errorCode) + " in " + body;
            });
    }
};

// Answers take real time.
class CallbackAdaptersTest : public GameTest {
protected:
    template <class Condition> bool Comes(Condition condition) {
        for (int i = 0; i < 20'000 && !condition(); ++i) {
            Frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    engine::HttpServer m_server{[](const engine::HttpCall& call) {
        if (call.path == "/refuses")
            return engine::HttpReply{400, R"({"errorCode": 7, "errorMessage": "No"})"};
        if (call.path == "/is-broken") return engine::HttpReply{200, "null"};
        return engine::HttpReply{200, call.body.empty() ? call.headers.GetOr("x-game", "") : call.body};
    }};
};

TEST_F(CallbackAdaptersTest, OneOfTheTwoIsCalled) {
    EchoAdapter adapter(m_server.Address());
    adapter.Ask("/says");
    EXPECT_TRUE(Comes([&] { return adapter.heard.starts_with("ok hello in {"); })) << adapter.heard;
    adapter.Ask("/refuses");
    EXPECT_TRUE(Comes([&] { return adapter.heard.starts_with("error 7 in {"); })) << adapter.heard;
    adapter.Ask("/is-broken");
    EXPECT_TRUE(Comes([&] { return adapter.heard == "error 10000 in null"; })) << adapter.heard;
}

TEST_F(CallbackAdaptersTest, OnlyTheServicesOwnSecretProvesItsAnswers) {
    EchoAdapter adapter(m_server.Address(), [] { return std::string("ours"); });
    adapter.Ask("/says", RestUtils::CreateHeaderHash("ours", {"hello"}));
    EXPECT_TRUE(Comes([&] { return adapter.heard.starts_with("ok hello"); })) << adapter.heard;
    adapter.Ask("/says", RestUtils::CreateHeaderHash("another's", {"hello"}));
    EXPECT_TRUE(Comes([&] { return adapter.heard.starts_with("error 10000"); })) << adapter.heard;
}

TEST_F(CallbackAdaptersTest, OnlyASilentServerIsAnError) {
    AsyncHttpAdapter adapter(2);
    adapter.SetDefaultRequestHeaders({{"X-Game", "Halcyra"}});
    const auto good = adapter.Get(m_server.Address()), refused = adapter.Get(m_server.Address() + "/refuses"),
               none = adapter.Get("http://127.0.0.1:1/");
    EXPECT_TRUE(Comes([&] { return good.IsSettled() && refused.IsSettled() && none.IsSettled(); }));
    EXPECT_EQ(good.Value().body, "Halcyra");
    EXPECT_EQ(refused.Value().status, 400);
    EXPECT_TRUE(none.IsRejected());
}

TEST(ExponentialBackOffTest, GrowsUpToItsMost) {
    constexpr int k_most = std::numeric_limits<int>::max();
    ExponentialBackOff waits(100, 1000, 2.5f), longest(1 << 30, k_most, 4);
    for (const int expected : {100, 250, 625, 1000, 1000}) EXPECT_EQ(waits.Next(), expected);
    for (const int expected : {1 << 30, k_most, k_most}) EXPECT_EQ(longest.Next(), expected);
}

} // namespace
} // namespace game
