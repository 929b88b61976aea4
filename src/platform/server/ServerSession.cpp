#include "platform/server/ServerSession.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/PlainText.h"
#include "engine/object/Task.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"
#include "platform/server/SecretFile.h"

using namespace engine;

namespace platform::ServerSession {
namespace {

std::string s_session;
std::optional<Promise<WebResponse>> s_renewal; // on its way; all who need it wait for the same
bool s_isLeaving = false; // the account is being deleted: a request that comes too late makes no new one

// Whoever learns a secret is the player wherever it is known, so each server has its own. The game's own
// server, whose port changes, shares the first file with the first other one: before there were several, all
// had it.
std::string SecretFileFor(const std::string& server) {
    constexpr char k_first[] = "server_secret", k_serverOfFirst[] = "server_of_secret";
    if (LocalServer::IsOwn()) return k_first;
    const auto first = SecretFile::Read(k_serverOfFirst);
    if (!first) SecretFile::Write(k_serverOfFirst, server);
    return !first || *first == server ? k_first : k_first + ("_" + ToHex(Sha256(server)).substr(0, 16));
}

std::string DeviceSecret() {
    const std::string file = SecretFileFor(LocalServer::Address());
    if (const auto known = SecretFile::Read(file); known && known->size() >= 32) return *known;
    const std::string secret = ToHex(RandomBytes(32));
    SecretFile::Write(file, secret); // else the next session will be a new player's
    return secret;
}

Promise<WebResponse> Try(WebRequest request, const WebSend& send) {
    if (!s_session.empty()) request.headers.Set("X-Session", s_session);
    Promise<WebResponse> answer;
    send(std::move(request), [answer](const WebResponse& response) mutable { answer.Resolve(response); });
    return answer;
}

std::string SessionAddress() {
    return LocalServer::Address() + "/device";
}
WebRequest SessionRequest(float timeout) {
    WebRequest request{.url = SessionAddress(), .method = "POST", .timeout = timeout, .mostBytes = 64 << 10};
    request.body = JsonText({{"device", Device::UniqueId()}, {"secret", DeviceSecret()}});
    return request;
}

Task<WebResponse> FetchSession(float timeout) {
    const WebResponse response = co_await FetchWeb(SessionRequest(timeout));
    s_session = response.IsSuccess() ? TextMember(ReadableJson(response.body), "session") : "";
    co_return response;
}

Promise<WebResponse> Renew(float timeout) {
    if (!s_renewal || s_renewal->IsSettled()) s_renewal = FetchSession(timeout);
    return *s_renewal;
}

Task<> SendWithProof(WebRequest request, WebSend send, WebAnswer onAnswer) {
    const int mostRepeats = request.onLine ? 0 : 2; // whoever hears each line hears that it ended, too
    const bool needsSession = request.url != SessionAddress();
    const bool isGoodbye = request.url.ends_with("/personal-data/delete");
    request.followRedirects = false; // session and body are for this server only
    if (needsSession && s_session.empty()) {
        const WebResponse begun = co_await Renew(request.timeout);
        if (s_session.empty()) { // the same would happen to the request, only later
            if (onAnswer)
                onAnswer(begun.IsSuccess() ? WebResponse{.status = 401, .error = "No session"} : begun);
            co_return;
        }
    }
    if (isGoodbye) s_isLeaving = true;
    request.headers.Set("X-Call", NewGuid());
    const std::string usedSession = s_session;
    Promise<WebResponse> answer = Try(request, send); // which may be large: it is read where it lies
    co_await answer;
    bool mayRenew = needsSession;
    for (int repeats = 0;;) {
        // A goodbye whose answer was lost finds nobody any more: only a new player can say it again.
        if (answer.Value().status == 401 && mayRenew && (isGoodbye || !s_isLeaving)) {
            mayRenew = false;
            if (s_session == usedSession) co_await Renew(request.timeout);
        } else if (!answer.Value().isCut || ++repeats > mostRepeats)
            break;
        answer = Try(request, send);
        co_await answer;
    }
    if (isGoodbye) s_isLeaving = answer.Value().IsSuccess();
    if (onAnswer) onAnswer(answer.Value());
}

} // namespace

static bool s_isSessionClosed = false;

void Close() {
    s_isSessionClosed = true;
}

void Send(WebRequest request, WebSend send, WebAnswer onAnswer) {
    if (s_isSessionClosed) {
        if (onAnswer) MainThread::Post([onAnswer] { onAnswer({.error = "The player has left"}); });
        return;
    }
    SendWithProof(std::move(request), std::move(send), std::move(onAnswer)).Forget();
}

} // namespace platform::ServerSession
