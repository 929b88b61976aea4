#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class StateSwitch;
}

namespace game {

// Keeps the camera where it is.
class HUD_Button_ScrollLock : public engine::Component {
    COMPONENT(HUD_Button_ScrollLock, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // "Locked" or "Unlocked"
    FIELDS(HUD_Button_ScrollLock, Look)

    void ActivateScrollLock() { SetLocked(true); }
    void DeactivateScrollLock() { SetLocked(false); }
    void OnClick();
    METHODS(HUD_Button_ScrollLock, OnClick)

    void BeginOnFirstFrame() override;

private:
    void SetLocked(bool locked);
};

// Sends the camp's dragons to rest, or back to work.
class Component_NGUI_Button_DragonPause : public engine::Component {
    COMPONENT(Component_NGUI_Button_DragonPause, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // "Resting" or "Working"
    FIELDS(Component_NGUI_Button_DragonPause, Look)

    void ClickHandler();
    METHODS(Component_NGUI_Button_DragonPause, ClickHandler)

    void BeginOnFirstFrame() override;
};

} // namespace game
