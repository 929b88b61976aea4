#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>

namespace engine {
class Badge;
class Object;
class StateSwitch;
} // namespace engine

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
    void ClickHandler();
    METHODS(Component_NGUI_Button_DragonPause, ClickHandler)

    void SetUpOnCreate() override;
};

// How many answers of the support team are unread.
class HUD_HelpshiftMailPip : public engine::Component {
    COMPONENT(HUD_HelpshiftMailPip, engine::Component)
public:
    engine::Ref<engine::Badge> Count;
    FIELDS(HUD_HelpshiftMailPip, Count)

    void BeginOnFirstFrame() override;
    void OnDestroyed() override;

private:
    void ShowCount(int unread);
};

// What buttons of the heads-up display do that have no component of their own.
class Component_UIButtonEventHandler : public engine::Component {
    COMPONENT(Component_UIButtonEventHandler, engine::Component)
public:
    std::string Address, Screen, Button; // of a web page, and of its UI event
    FIELDS(Component_UIButtonEventHandler, Address, Screen, Button)

    void EggBankButton_Pressed();
    void Land2TimedOffer_Pressed();
    void Settings_Pressed();
    void Link_Pressed();
    METHODS(Component_UIButtonEventHandler, EggBankButton_Pressed, Land2TimedOffer_Pressed, Settings_Pressed,
            Link_Pressed)
};

} // namespace game
