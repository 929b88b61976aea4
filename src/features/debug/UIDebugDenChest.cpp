// The line to the den's chat, and what is known of its chest.

#include "features/debug/DebugPanelBase.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/chest/DenChestConfigManager.h"

namespace game {
namespace {

class UIDebugDenChest : public DebugPanelBase {
    void Fill() override {
        Line([] {
            return std::string("Chat: ") +
                   (VGDensChat::IsConnectedToChatServer() ? "Connected" : "Disconnected");
        });
        Line([] { return "Chest: " + engine::EnumName(DenChestConfigManager::Status()); });
        Line([] {
            const DenChestConfig* event = DenChestConfigManager::GetCurrentEventData();
            return "Its event: " + (event ? event->DenChestEventID : "none is known");
        });
        Button("Ask again", DenChestConfigManager::ReFetchDenChestConfig);
    }
};
const DebugPanelBase::Entry<UIDebugDenChest> s_denChestEntry(5, "Den chest");

} // namespace
} // namespace game
