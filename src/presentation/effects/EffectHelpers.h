#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

namespace engine {
class Object;
}

namespace game {

// Ends its object after a while.
class Component_AutoKillTimer : public engine::Component {
    COMPONENT(Component_AutoKillTimer, engine::Component)
public:
    float SecondsLeftToLive = 10;
    bool DisableOnDeath = false; // else it is destroyed
    FIELDS(Component_AutoKillTimer, SecondsLeftToLive, DisableOnDeath)

    void Tick() override;
};

// Keeps an effect over a piece of the interface, wherever that goes.
class Component_FollowUITarget : public engine::Component {
    COMPONENT(Component_FollowUITarget, engine::Component)
public:
    engine::Ref<engine::Object> Target;
    FIELDS(Component_FollowUITarget, Target)

    void AfterTick() override;
};

} // namespace game
