#pragma once

#include "engine/object/Component.h"

namespace engine {
class Button;
}

namespace game {

class Component_MonsterHome;

// Two buttons over the focused home, for players who may do so: one wakes its dragons, one sends all that are
// awake to sleep.
class Component_DragonSleepControl : public engine::Component {
    COMPONENT(Component_DragonSleepControl, engine::Component)

public:
    engine::Ref<engine::Button> ButtonWake, ButtonForceSleeping;
    FIELDS(Component_DragonSleepControl, ButtonWake, ButtonForceSleeping)

    static Component_DragonSleepControl* CreateFor(Component_MonsterHome& home);

    void OnWake();
    void OnForceSleeping();
    METHODS(Component_DragonSleepControl, OnWake, OnForceSleeping)

    void AfterTick() override;

private:
    engine::Ref<Component_MonsterHome> m_home;
};

} // namespace game
