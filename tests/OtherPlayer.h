/*
 * Lets a test talk to the game's server as other players, by plain HTTP next to the running game.
 * SignIn() starts the game and waits for its own session; Meet() signs another player in and gives
 * him a profile. The sessions and tokens it returns go into Call() and Status(), which both send
 * through Say(). Await() keeps frames running until an answer has come.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/Json.h"
#include "engine/object/Promise.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "tests/SocialTest.h"

// The game on its own server, and others who play there. Each is a few lines of HTTP with a secret of his
// own, and may say whatever he likes.
class OthersTest : public SocialTest {
protected:
    using Json = engine::Json;

    template <class T> T Await(const engine::Promise<T>& answer) {
        EXPECT_TRUE(Comes([&] { return answer.IsSettled(); }));
        return answer.Value();
    }
    static game::VGNakamaSessionApi& Session() { return *game::VGServices::nakamaSession; }
    void SignIn() {
        Start();
        EXPECT_TRUE(Comes([] { return Session().isAuthenticated(); }));
    }
    static std::string MyId() { return Session().account->user.id; }

    struct Other {
        std::string session, token, id;
    };
    struct Said {
        int status = 0;
        Json answer;
    };
    // To this machine under another name: else the web layer would add the game's own session.
    Said Say(const Other& who, const std::string& path, const std::string& body) {
        const std::string address =
            engine::ReplaceAll(platform::LocalServer::Address(), "127.0.0.1", "localhost");
        engine::WebRequest request{.url = address + path, .method = "POST", .body = body, .timeout = 20};
        request.headers.Set("X-Session", who.session);
        request.headers.Set("Authorization", "Bearer " + who.token);
        const engine::WebResponse response = Await(engine::FetchWeb(request));
        // Parsed without exceptions: a body that is not JSON gives a discarded value, so a test
        // can still look at the status.
        return {response.status, Json::parse(response.body, nullptr, false)};
    }
    Json Call(const Other& who, const std::string& name, const Json& body = Json::object()) {
        return Say(who, "/social/" + name, engine::JsonText(body)).answer;
    }
    int Status(const Other& who, const std::string& function, const Json& payload) {
        // An answer without a status code gives -1, so it cannot pass for the 0 of success.
        return Call(who, "rpc/" + function, payload).value("status_code", -1);
    }
    Other Meet(const std::string& name) {
        const std::string secret = engine::ToHex(engine::RandomBytes(32));
        Other other;
        // Here `other` is still empty, so both headers go out without a value. Each call fills in
        // what the next one needs: first the session, then the token and the id.
        other.session = Say(other, "/device", engine::JsonText({{"device", name}, {"secret", secret}}))
                            .answer.at("session");
        const Json begun = Say(other, "/social/session", "{}").answer;
        other.token = begun.at("token"), other.id = begun.at("user_id");
        EXPECT_EQ(Status(other, "create_profile", {{"display_name", name}, {"avatar_url", ""}}), 0);
        return other;
    }
    std::string FoundDen(const Other& leader, const std::string& name) {
        const Json facts{{"h", false}, {"dp", 0}, {"pt", 0}, {"em", ""}, {"mo", ""}};
        const Json den{{"name", name}, {"desc", ""}, {"lang", "en"}, {"meta", facts}};
        // The answer must hold payload and id: at() throws if either is missing, so no empty id is
        // passed on.
        return Call(leader, "rpc/create_group", den).at("payload").at("id");
    }
};
