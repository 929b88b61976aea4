// The line to the den's chat, and what is known of its chest.

#include "features/debug/DebugPanelBase.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/chest/DenChestConfigManager.h"

namespace game {
namespace {

using Chest = DenChestConfigManager;

class UIDebugDenChest : public DebugPanelBase {
    void Fill() override {
        Line([] {
            return std::string("Chat: ") +
                   (VGDensChat::IsConnectedToChatServer() ? "Connected" : "Disconnected");
        });
        Line([] { return "Configuration: " + engine::EnumName(Chest::Status()); });
        Line([] {
            const DenChestConfig* chest = Chest::GetCurrentEventData();
            return "Event: " + (chest ? chest->DenChestEventID : "none");
        });
        Button("Fetch it again", Chest::ReFetchDenChestConfig);
    }
};
const DebugPanelBase::Entry<UIDebugDenChest> s_denChestEntry(5, "Den chest");

} // namespace
} // namespace game
