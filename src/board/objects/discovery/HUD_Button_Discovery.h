#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace game {

// Tells that something new was discovered, and opens the menu to look at it.
class HUD_Button_Discovery : public engine::Component {
    COMPONENT(HUD_Button_Discovery, engine::Component)
public:
    static HUD_Button_Discovery* Instance(); // null outside of levels
    static engine::Object* DiscoveryButtonObj();
    static bool WantsToShow();
    bool IsShowing() const;

    void Pressed();
    METHODS(HUD_Button_Discovery, Pressed)

    void SetUpOnCreate() override;
};

} // namespace game
