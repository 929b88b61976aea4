/*
 * Sends the backend's calls as POST requests and turns what comes back into text, records or
 * errors. The calls that want one answer go through Ask, which adds the token and hands the
 * response to ReadSocialAnswer. Listen builds its own request for a line that stays open, but
 * judges its end with the same function. Without a server address nothing is sent, and the caller
 * gets SocialUnreachable. No session is kept here, so the caller passes it along.
 */
#include "features/social/session/SocialClient.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "engine/net/WebRequest.h"
#include "features/social/ReadJsonObject.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

bool SocialSession::IsExpired() const {
    // The end itself is already too late: with ExpireTime 1000 the session is expired at 1000. An
    // ExpireTime of 0 counts as expired, too.
    return Clock::UnixSeconds() >= ExpireTime;
}

// A token is Base64(JSON that names user and end), a dot, and the server's signature.
std::optional<SocialSession> SocialSession::Restore(const std::string& authToken) {
    try {
        // Without a dot, find gives npos and substr takes the whole text. A missing or mistyped
        // member throws here or below, and the catch turns that into no session.
        const Json says = ParseJson(FromBase64(authToken.substr(0, authToken.find('.'))));
        return SocialSession{authToken, says.at("uid").get<std::string>(),
                             says.at("exp").get<std::int64_t>()};
    } catch (const std::exception&) { // none, or damaged
        return {};
    }
}

static std::string SocialAddress() {
    return platform::LocalServer::AddressOf("SOCIAL", "/social");
}
std::string SocialClient::Host() {
    return SocialAddress();
}

static std::string ReadSocialAnswer(const WebResponse& response) {
    if (response.IsSuccess()) return response.body;
    // Tested before the body is read, because a failed connection has no answer of the server to
    // look into.
    if (response.isNetworkFailure) throw SocialUnreachable(response.error);
    const Json says = ReadJsonObject(response.body);
    // Status 404 with {"code": 5} throws SocialApiError(404, 5); without a whole number there, the
    // second number is 0.
    const bool isTold = says.is_object() && says.contains("code") && says["code"].is_number_integer();
    throw SocialApiError(response.status, isTold ? says["code"].get<int>() : 0, response.error);
}
static std::exception_ptr NoServer() { // this game plays alone
    return std::make_exception_ptr(SocialUnreachable("There is no server"));
}
static Promise<std::string> Ask(const std::string& path, const std::string& body, const std::string& token) {
    if (SocialAddress().empty()) return Promise<std::string>::Rejected(NoServer());
    WebRequest request{.url = SocialAddress() + path, .method = "POST", .body = body, .timeout = 15};
    // AuthenticateDevice has no token yet and passes an empty one; then the header is left out.
    if (!token.empty()) request.headers.Set("Authorization", "Bearer " + token);
    return FetchWeb(std::move(request)).Then(&ReadSocialAnswer);
}

Promise<SocialSession> SocialClient::AuthenticateDevice(const std::string& deviceId) {
    const auto read = [](const std::string& body) { // a parser's complaint would show the token
        const std::string token = TextMember(ReadJsonObject(body), "token");
        // A token that Restore can't read is still handed on, with no UserId and an ExpireTime of
        // 0, so that the caller decides what to do with it.
        return SocialSession::Restore(token).value_or(SocialSession{.AuthToken = token});
    };
    return Ask("/session", JsonText({{"id", deviceId}}), "").Then(read);
}

Promise<SocialAccount> SocialClient::GetAccount(const SocialSession& session) {
    return Call(session, "account", {}).Then([](const std::string& body) {
        auto account = FromJson<SocialAccount>(ParseJson(body, "the account"));
        // Whoever gets an account can rely on its user having an id.
        if (!account.user.IsWhole()) throw JsonError("the account is nobody's");
        return account;
    });
}

Promise<std::string> SocialClient::Call(const SocialSession& session, const std::string& name,
                                        const Json& body) {
    // A null body travels as an empty text, not as the word null.
    return Ask("/" + name, body.is_null() ? "" : JsonText(body), session.AuthToken);
}
Promise<std::string> SocialClient::Rpc(const SocialSession& session, const std::string& id,
                                       const std::string& payload) {
    return Ask("/rpc/" + EscapeUrl(id), payload, session.AuthToken);
}

WebCall SocialClient::Listen(const SocialSession& session, const std::string& channel, std::int64_t after,
                             std::function<void(const std::string&)> onLine,
                             std::function<void(std::exception_ptr)> onEnd) {
    if (SocialAddress().empty()) {
        // Posted, so that the caller has its WebCall back before onEnd runs.
        MainThread::Post([onEnd] { onEnd(NoServer()); });
        return {};
    }
    const std::string query = "?channel=" + EscapeUrl(channel) + "&after=" + std::to_string(after);
    WebRequest request{.url = SocialAddress() + "/listen" + query, .timeout = 0, .onLine = std::move(onLine)};
    request.headers.Set("Authorization", "Bearer " + session.AuthToken);
    return SendWebRequest(std::move(request), [onEnd](const WebResponse& response) {
        try {
            // Called only for what it throws: a refused or lost line reaches onEnd as an error, an
            // ordinary end as nullptr.
            ReadSocialAnswer(response);
            onEnd(nullptr);
        } catch (const Error&) {
            onEnd(std::current_exception());
        }
    });
}

} // namespace game
