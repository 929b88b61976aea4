#pragma once

#include "engine/object/Object.h"
#include "ui/hud/HUD_ContainerItem.h"

namespace game {

// Leads out of the level: from the camp straight to the world map, elsewhere to the level's options.
class HUD_Button_ExitLevel : public HUD_ContainerItem {
    COMPONENT(HUD_Button_ExitLevel, HUD_ContainerItem)
public:
    engine::Ref<engine::Object> ExitCamp, ExitLevel; // its two looks
    FIELDS(HUD_Button_ExitLevel, ExitCamp, ExitLevel)

    void OnClick_ExitLevel();
    METHODS(HUD_Button_ExitLevel, OnClick_ExitLevel)

    void OnLevelLoaded() override;
};

} // namespace game
