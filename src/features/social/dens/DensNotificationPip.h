#pragma once

namespace game {

// How much happened in the den's chat since the player looked, and whether a chest waits: on the drawer's
// tabs and on the button that opens it.
class DensNotificationPip {
public:
    static int Count(); // of new messages and events
    static void OnChatOpened();
};

} // namespace game
