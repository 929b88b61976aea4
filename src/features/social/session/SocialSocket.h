#pragma once

#include "engine/base/Event.h"
#include "features/social/session/SocialClient.h"

namespace game {

// The open line on which the server tells what happens in the player's den. It never opens itself again.
class SocialSocket {
public:
    using Ref = std::shared_ptr<SocialSocket>;

    // Rejected when the server refuses, or can't be reached. What was written after the message with that
    // number comes first; 0: only what is new. Listen within the frame in which it opens.
    static engine::Promise<Ref> Open(const SocialSession& session, const std::string& channel,
                                     std::int64_t after);
    ~SocialSocket() { Close(); }
    SocialSocket(const SocialSocket&) = delete;

    bool IsConnected() const { return m_isConnected; }
    void Close(); // nothing is heard any more, nor that it closed

    engine::Event<const SocialChannelMessage&> ReceivedChannelMessage;
    engine::Event<const SocialNotification&> ReceivedNotification; // 999: removed from the den
    engine::Event<> Closed; // by the other side, or because the connection was lost

private:
    SocialSocket() = default;
    void Hear(const std::string& line);

    bool m_isConnected = false;
    engine::WebCall m_call;
};

} // namespace game
