#pragma once

#include "engine/object/Component.h"

namespace game {

// A building site. Dragons work on it until the building stands.
class Component_Constructible : public engine::Component {
    COMPONENT(Component_Constructible, engine::Component)
};

} // namespace game
