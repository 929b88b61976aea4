#pragma once

#include "engine/object/Component.h"
#include "engine/ui/widgets/Label.h"
#include "features/debug/DebugPanelBase.h"

#include <map>

namespace game {

// The developers' menu: its panels at the left, the open one at the right. Only a game that was started with
// --develop has it.
class DebugMainPanel : public engine::Component {
    COMPONENT(DebugMainPanel, engine::Component)
public:
    engine::Ref<engine::Object> Menu, Opener, Tabs, Rows;
    engine::Ref<engine::Label> Version;
    FIELDS(DebugMainPanel, Menu, Opener, Tabs, Rows, Version)

    static void Create();
    static void SetSeen(bool isSeen); // it isn't on pictures of the game

    void PressedDebugToggle(); // shows or hides it, as Ctrl+D does
    METHODS(DebugMainPanel, PressedDebugToggle)

    void SetUpOnCreate() override;
    void Tick() override;

private:
    void Open(const DebugPanelBase::Kind& kind);

    std::map<std::string, std::unique_ptr<DebugPanelBase>> m_panels; // that were opened
    DebugPanelBase* m_open = nullptr;
};

} // namespace game
