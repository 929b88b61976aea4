#include "features/social/session/SocialSocket.h"

namespace game {

void SocialSocket::Close() {
    m_isConnected = false;
    m_call.Abandon();
}

} // namespace game
