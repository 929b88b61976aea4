#pragma once

#include "engine/base/OrderedMap.h"

#include <atomic>
#include <functional>
#include <memory>
#include <string>

namespace engine {

template <class T> class Promise;

using WebHeaders = OrderedMap<std::string, std::string>;

struct WebRequest {
    std::string url;
    std::string method = "GET"; // or POST, PUT
    WebHeaders headers;         // sent in this order, and no others of content
    std::string body;
    float timeout = 30; // seconds for the whole exchange; 0 is without end
    bool followRedirects = true;
    std::size_t mostBytes = 4 << 20; // unpacked; an answer that has more is a failure
    // For an answer that goes on: hears each of its lines on the main thread, when it comes. The response has
    // no body then, unless it is an error.
    std::function<void(const std::string& line)> onLine = {};
};

struct WebResponse {
    int status = 0; // 0 when no answer came
    WebHeaders headers;
    std::string body;
    // The two ways to fail: no complete answer came, or one that isn't what was asked for: with a status of
    // 400 and above, or of 300 where redirects aren't followed.
    bool isNetworkFailure = false;
    bool IsHttpError() const { return !isNetworkFailure && status >= 300; }
    bool IsSuccess() const { return error.empty(); }
    bool isTimeout = false; // a network failure too
    bool isCut = false;     // too: the connection ended before the answer was whole
    std::string error;      // "" on success

    // Names match whatever their case; "" when there is no such header.
    std::string Header(const std::string& name) const;
};

// A request on its way.
class WebCall {
public:
    // The answer is no longer wanted: its callback won't be called.
    void Abandon();
    std::int64_t BytesReceived() const { return m_state->received; }
    float Progress() const; // 0 to 1; 0 while the size isn't known

private:
    struct State {
        std::atomic<std::int64_t> received = 0, expected = 0;
        std::atomic<bool> isAbandoned = false;
    };
    std::shared_ptr<State> m_state = std::make_shared<State>();
    friend class WebWorker;
};

// Sends the request from another thread. The callback runs exactly once, on the main thread, in a later
// frame; answers arrive in the order in which they are complete.
WebCall SendWebRequest(WebRequest request, std::function<void(const WebResponse&)> onAnswer);

// Whether an answer is still to come; those that go on don't count. Main thread.
bool IsWaitingForWeb();

// Requests whose address begins so are sent by `route`, which adds to them, or asks again: it calls `send` as
// often as it likes, and `onAnswer` once. Main thread.
using WebAnswer = std::function<void(const WebResponse&)>;
using WebSend = std::function<void(WebRequest request, WebAnswer onAnswer)>;
using WebRoute = std::function<void(WebRequest request, WebSend send, WebAnswer onAnswer)>;
void SetWebRoute(const std::string& addressStart, WebRoute route);

// The same as SendWebRequest, for `co_await`. Failures are answers too: it is never rejected.
Promise<WebResponse> FetchWeb(WebRequest request);

} // namespace engine
