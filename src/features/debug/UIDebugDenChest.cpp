// The line to the den's chat, and what is known of its chest.

#include "features/debug/DebugPanelBase.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/chest/DenChestConfigManager.h"

namespace game {
namespace {

using Chest = DenChestConfigManager;

class UIDebugDenChest : public DebugPanelBase {
    void Fill() override {
        // The lines ask for the state themselves instead of keeping what Fill saw, so a change of
        // connection or configuration needs no new rows.
        Line([] {
            return VGDensChat::IsConnectedToChatServer() ? Words("Chat: Connected", Green)
                                                         : Words("Chat: Disconnected", Red);
        });
        Line([] {
            return Words("Configuration: " + engine::EnumName(Chest::Status()), ColorOf(Chest::Status()));
        });
        Line([] {
            // A null pointer means that there is no current event, and the id must not be read
            // then.
            const DenChestConfig* chest = Chest::GetCurrentEventData();
            return chest ? Words("Event: " + chest->DenChestEventID, Green) : Words("Event: none", Red);
        });
        Button("Fetch it again", Chest::ReFetchDenChestConfig);
    }

    static engine::Color ColorOf(Chest::DenChestConfigStatus status) {
        using enum Chest::DenChestConfigStatus;
        // Green is for a loaded configuration and red for one that failed or is disabled. Every
        // other status is yellow, including one added to the enumeration later.
        return status == ConfigLoaded ? Green : status == Error || status == Disabled ? Red : Yellow;
    }
};
const DebugPanelBase::Entry<UIDebugDenChest> s_denChestEntry(5, "Den chest");

} // namespace
} // namespace game
