#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
class Picture;
} // namespace engine

namespace game {

struct SystemEvent;

// An item of the heads-up display that follows the level: by default it goes when the level is won.
class HUD_ContainerItem : public engine::Component {
    COMPONENT(HUD_ContainerItem, engine::Component)
public:
    virtual void Subscribe();
    virtual void Unsubscribe();
    virtual void OnLevelLoaded() {}
    virtual void OnLevelWin();

    void OnEnabled() override { Subscribe(); }
    void OnDisabled() override { Unsubscribe(); }

private:
    void HearLevelLoaded(const SystemEvent&) { OnLevelLoaded(); }
    void HearLevelWin(const SystemEvent&);
};

// A button that looks after itself: once a second it decides anew whether and how it is shown.
class HUD_ButtonBase : public HUD_ContainerItem {
    COMPONENT(HUD_ButtonBase, HUD_ContainerItem)
public:
    engine::Ref<engine::Object> Button, Rays;
    engine::Ref<engine::Label> Label;
    engine::Ref<engine::Picture> TimerBackground, EventIcon;
    FIELDS(HUD_ButtonBase, Button, Label, Rays, TimerBackground, EventIcon)

    void SetEventActiveEffect(bool active);

    void SetUpOnCreate() override;
    void Tick() override;

protected:
    virtual void UpdateState() {}
    double _updateTime = 0; // of the next UpdateState
};

} // namespace game
