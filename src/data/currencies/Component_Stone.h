#pragma once

#include "engine/object/Component.h"

namespace game {

// On board objects that are worth stone.
class Component_Stone final : public engine::Component {
    COMPONENT(Component_Stone, engine::Component)
public:
    // The player collects it.
    void Event_StoneHitUI();
    METHODS(Component_Stone, Event_StoneHitUI)
};

} // namespace game
