/*
 * Turns the lines that SocialClient::Listen hears into the events of a socket. Open resolves its
 * promise with the first line, not when the request is sent. Each line is then posted to the main
 * thread, where Hear reads it and raises the events. An end before the first line rejects the
 * promise; a later one raises Closed.
 */
#include "features/social/session/SocialSocket.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/json/JsonMapping.h"

using namespace engine;

namespace game {

Promise<SocialSocket::Ref> SocialSocket::Open(const SocialSession& session, const std::string& channel,
                                              std::int64_t after) {
    struct Opening {
        Ref socket; // until it is open: then it belongs to whoever asked, and closes when he lets go
        Promise<Ref> opened;
    };
    const auto opening = std::make_shared<Opening>(Opening{Ref(new SocialSocket), {}});
    // Weak, so that a posted line doesn't keep a socket alive that its owner has let go.
    const std::weak_ptr<SocialSocket> weak = opening->socket;
    // A frame later, so that whoever asked listens already.
    const auto tell = [weak](std::function<void(SocialSocket&)> what) {
        MainThread::Post([weak, what] {
            if (const Ref socket = weak.lock(); socket && socket->m_isConnected) what(*socket);
        });
    };
    const auto onLine = [opening, tell](const std::string& line) {
        // The exchange empties opening, so only the first line resolves the promise, and the
        // strong reference held here goes with it.
        if (Opening done = std::exchange(*opening, {}); done.socket) {
            done.socket->m_isConnected = true;
            done.opened.Resolve(done.socket);
        }
        tell([line](SocialSocket& socket) { socket.Hear(line); });
    };
    const auto onEnd = [opening, tell](std::exception_ptr error) {
        if (Opening done = std::exchange(*opening, {}); done.socket)
            return done.opened.Reject(
                error ? error : std::make_exception_ptr(SocialUnreachable("The line ended at once")));
        tell([](SocialSocket& socket) {
            socket.m_isConnected = false;
            socket.Closed();
        });
    };
    const Promise<Ref> opened = opening->opened;
    opening->socket->m_call = SocialClient::Listen(session, channel, after, onLine, onEnd);
    return opened;
}

void SocialSocket::Close() {
    // This also drops lines that are posted but not yet heard, since tell looks at the flag when
    // its turn comes.
    m_isConnected = false;
    m_call.Abandon();
}

void SocialSocket::Hear(const std::string& line) {
    try {
        const Json told = ParseJson(line, "what the server tells");
        // One line may carry both; the message is then told first. A line that can't be read is
        // logged, and the socket stays open.
        if (told.contains("message")) ReceivedChannelMessage(FromJson<SocialChannelMessage>(told["message"]));
        if (told.contains("notification"))
            ReceivedNotification(FromJson<SocialNotification>(told["notification"]));
    } catch (const JsonError& error) {
        Log::Exception(error, "hearing what happens in the den");
    }
}

} // namespace game
