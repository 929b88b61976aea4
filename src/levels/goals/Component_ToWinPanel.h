#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "ui/hud/HUD_ContainerItem.h"

namespace engine {
class Label;
}

namespace game {

class Component_UGUI_DrawnObjectIcon;

// What wins the level: so many of these, alive.
class Component_ToWinPanel : public engine::Component {
    COMPONENT(Component_ToWinPanel, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> m_drawnIcon_winObject;
    engine::Ref<engine::Label> m_label_title, m_label_count, m_label_objectName;
    FIELDS(Component_ToWinPanel, m_drawnIcon_winObject, m_label_title, m_label_count, m_label_objectName)

    void Show(); // nothing in a level that can't be won
    void Hide();
    METHODS(Component_ToWinPanel, Hide)

    void SetUpOnCreate() override;
    void Tick() override;
};

// Opens that panel.
class HUD_Button_LevelObjective : public HUD_ContainerItem {
    COMPONENT(HUD_Button_LevelObjective, HUD_ContainerItem)
public:
    engine::Ref<engine::Object> ToWinGoalStar_GlowRays; // while the victory waits for more stars
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    FIELDS(HUD_Button_LevelObjective, ToWinGoalStar_GlowRays, Icon)

    void OnClick_ToWinButton();
    METHODS(HUD_Button_LevelObjective, OnClick_ToWinButton)

    void OnLevelLoaded() override;
    void OnLevelWin() override;
    void Tick() override;
};

} // namespace game
