#pragma once

#include "engine/object/Component.h"

namespace game {

// On board objects that are worth stone.
class Component_Stone final : public engine::Component {
    COMPONENT(Component_Stone, engine::Component)
public:
    // The object has reached its bar: its worth goes into the wallet, and what doesn't fit comes back.
    void Event_StoneHitUI();
    METHODS(Component_Stone, Event_StoneHitUI)
};

} // namespace game
