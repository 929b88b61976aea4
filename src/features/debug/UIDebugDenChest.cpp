// The line to the den's chat, and what is known of its chest.

#include "engine/base/Pending.h"
#include "features/debug/DebugPanelBase.h"
#include "features/social/dens/VGDensChat.h"

namespace game {
namespace {

class UIDebugDenChest : public DebugPanelBase {
    void Fill() override {
        Line([] {
            return std::string("Chat: ") + (VGDensChat::IsConnectedToChatServer() ? "Connected" : "Disconnected");
        });
        PENDING("the developers' menu doesn't show the den chest's configuration");
    }
};
const DebugPanelBase::Entry<UIDebugDenChest> s_denChestEntry(5, "Den chest");

} // namespace
} // namespace game
