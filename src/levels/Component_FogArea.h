#pragma once

#include "engine/object/Component.h"

namespace game {

// One area of fog and what opens it.
class Component_FogArea : public engine::Component {
    COMPONENT(Component_FogArea, engine::Component)

public:
    bool IsAnyPremiumType() const { return false; } // opens for gems
};

} // namespace game
