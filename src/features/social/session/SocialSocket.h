#pragma once

#include "engine/base/Event.h"
#include "engine/net/WebRequest.h"
#include "features/social/session/SocialRecords.h"

namespace game {

// The open line on which the server tells what happens in the player's den. It never opens itself again.
class SocialSocket {
public:
    ~SocialSocket() { Close(); }
    SocialSocket(const SocialSocket&) = delete;

    bool IsConnected() const { return m_isConnected; }
    void Close(); // nothing is heard any more, nor that it closed

    engine::Event<const SocialChannelMessage&> ReceivedChannelMessage;
    engine::Event<const SocialNotification&> ReceivedNotification; // 999: removed from the den
    engine::Event<> Closed; // by the other side, or because the connection was lost

private:
    friend class SocialSocketOpening;
    SocialSocket() = default;

    bool m_isConnected = false;
    engine::WebCall m_call;
};

} // namespace game
