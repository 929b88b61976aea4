#pragma once

#include "engine/object/Component.h"
#include "ui/tooltips/LootInfo.h"

namespace game {

// The small "i" beside a surprise that is sold: a press shows the odds. It is there only while there are any,
// and while they may be looked up.
class Component_UGUI_LootInfoButton : public engine::Component {
    COMPONENT(Component_UGUI_LootInfoButton, engine::Component)
public:
    void Explain(LootInfo info);

    void ShowLootInfo();
    METHODS(Component_UGUI_LootInfoButton, ShowLootInfo)

private:
    LootInfo m_info;
};

} // namespace game
