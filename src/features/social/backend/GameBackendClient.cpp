/*
 * Keeps the line to the backend: probes the address until it answers, signs the device in and
 * posts events as JSON. Login and events share Ask, which turns transport failures and unreadable
 * bodies into the same kind of error reply as the backend's own, and starts the probing again
 * after a network failure. AvailabilityChanged tells listeners how the line stands. Waiting work
 * holds the client weakly, so it must be owned by a shared_ptr, and answers stop once it is gone.
 */
#include "features/social/backend/GameBackendClient.h"

#include "engine/base/MainThread.h"
#include "engine/net/WebRequest.h"
#include "features/social/ReadJsonObject.h"
#include "platform/device/Device.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

// Takes a value that is no object too, so lookups can be chained: a body without "scriptData"
// gives null at each further step. The null is static because a reference to it is returned.
static const Json& MemberOrNull(const Json& object, const char* name) {
    static const Json none;
    const auto found = object.is_object() ? object.find(name) : object.end();
    return object.is_object() && found != object.end() ? *found : none;
}
const Json& GameBackendReply::Result() const {
    return MemberOrNull(MemberOrNull(body, "scriptData"), "result");
}
const Json& GameBackendReply::Data() const {
    return MemberOrNull(Result(), "data");
}

static std::string BackendAddress() {
    return platform::LocalServer::AddressOf("BACKEND", "/backend");
}
static std::string LineError(const std::string& what) {
    return JsonText({{"error", what}});
}
static GameBackendReply ReadReply(const WebResponse& response) {
    if (response.isTimeout) return {.errors = LineError("timeout")};
    if (!response.IsSuccess()) return {.errors = LineError(response.error)};
    GameBackendReply reply{.body = ReadJsonObject(response.body)};
    // Its own answers are never empty: a stranger on the way hasn't stored what was sent.
    if (reply.body.empty()) return {.errors = LineError("unreadable")};
    if (const Json& errors = MemberOrNull(reply.body, "errors"); !errors.is_null())
        reply.errors = JsonText(errors);
    return reply;
}

std::string GameBackendClient::DeviceId() {
    return platform::Device::UniqueId();
}

void GameBackendClient::Connect() {
    static const auto tryUntilItAnswers = [](std::weak_ptr<GameBackendClient> held) -> Task<> {
        constexpr float k_longestWait = 30;
        // The waits run 0.5, 1, 2, 4, 8, 16 and then 30 seconds each time, and the loop ends once
        // the client is gone.
        for (float wait = 0.5f; !held.expired(); wait = std::min(wait * 2, k_longestWait)) {
            WebRequest request{.url = BackendAddress() + "/", .timeout = 5};
            const WebResponse answer = co_await FetchWeb(request);
            if (const auto client = held.lock()) {
                // Cleared before the listeners run, so a Connect from one of them starts a new
                // loop instead of being ignored.
                if (answer.IsSuccess()) client->m_isConnecting = false;
                client->SetAvailable(answer.IsSuccess());
                if (answer.IsSuccess()) co_return;
            }
            co_await Delay(wait);
        }
    };
    if (BackendAddress().empty()) // this game plays without one; whoever asks now still hears it
        return MainThread::Post([held = weak_from_this()] {
            if (const auto client = held.lock()) client->SetAvailable(false);
        });
    if (!std::exchange(m_isConnecting, true)) tryUntilItAnswers(weak_from_this()).Forget();
}

void GameBackendClient::SetAvailable(bool isAvailable) {
    // At first the member holds no value, which equals neither true nor false, so the first report
    // gets through even when it is false. Later repeats are silent.
    if (m_isAvailable == isAvailable) return;
    m_isAvailable = isAvailable;
    AvailabilityChanged(isAvailable);
}

void GameBackendClient::Ask(const std::string& path, const Json& body, Answer answer) {
    // A whole save may be on its way: 32 MB, and what its envelope adds.
    constexpr float k_seconds = 30;
    // 64 << 20 is 67,108,864 bytes, twice the 32 MB above.
    constexpr std::size_t k_mostBytes = 64 << 20;
    WebRequest request{.url = BackendAddress() + path,
                       .method = "POST",
                       .body = JsonText(body),
                       .timeout = k_seconds,
                       .mostBytes = k_mostBytes};
    SendWebRequest(std::move(request), [held = weak_from_this(), answer](const WebResponse& response) {
        const auto client = held.lock();
        if (!client) return; // the service has ended
        answer(ReadReply(response));
        // A timeout, or a failure that isn't the network's, leaves the line as it was. Other
        // network failures mark it lost and start the probing anew.
        if (!response.isNetworkFailure || response.isTimeout) return;
        client->SetAvailable(false);
        client->Connect();
    });
}

void GameBackendClient::Authenticate(const std::string& deviceId, Answer answer) {
    Ask("/login", {{"deviceId", deviceId}}, [this, deviceId, answer](const GameBackendReply& reply) {
        if (!reply.HasErrors()) m_isAuthenticated = true;
        answer(reply);
        // One retry waits at a time; the flag stays up until its delay is over.
        if (reply.HasErrors() && !std::exchange(m_triesLater, true))
            AuthenticateLater(deviceId, answer).Forget();
    });
}

// A server that is busy for a moment must not cost the player his copies until the next start.
Task<> GameBackendClient::AuthenticateLater(std::string deviceId, Answer answer) {
    constexpr float k_longestWait = 300;
    const auto held = weak_from_this();
    const float wait = m_secondsToNextTry;
    // Repeated refusals make the waits 2, 4, 8 and so on up to 256, then 300 seconds.
    m_secondsToNextTry = std::min(2 * wait, k_longestWait);
    co_await Delay(wait);
    // The client may have gone during the wait, so no member may be touched before this check.
    if (held.expired()) co_return;
    m_triesLater = false;
    if (IsAvailable() && !IsAuthenticated()) Authenticate(deviceId, answer);
}

void GameBackendClient::SendEvent(const std::string& key, const Attributes& attributes, Answer answer) {
    Json named = Json::object();
    for (const auto& [name, value] : attributes) named[name] = value;
    Ask("/event", {{"key", key}, {"attributes", named}}, std::move(answer));
}

} // namespace game
