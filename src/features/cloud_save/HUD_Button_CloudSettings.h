#pragma once

#include "engine/anim/StateSwitch.h"
#include "engine/base/Enum.h"

namespace game {

ENUM(eCloudSaveDisplayState, int, Disconnected = 0, Connected, Saving, SavingFailed)

// On the world map: how the copy of the game stands. It opens the accounts.
class HUD_Button_CloudSettings : public engine::Component {
    COMPONENT(HUD_Button_CloudSettings, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // named like the states
    FIELDS(HUD_Button_CloudSettings, Look)

    static eCloudSaveDisplayState GetState();
    void Tick() override;
};

} // namespace game
