#pragma once

#include "engine/object/Component.h"

#include <string>

namespace game {

// What buttons of the heads-up display do that have no component of their own.
class Component_UIButtonEventHandler : public engine::Component {
    COMPONENT(Component_UIButtonEventHandler, engine::Component)
public:
    std::string Address, Screen, Button; // of a web page, and of its UI event
    FIELDS(Component_UIButtonEventHandler, Address, Screen, Button)

    void EggBankButton_Pressed();
    void Link_Pressed();
    METHODS(Component_UIButtonEventHandler, EggBankButton_Pressed, Link_Pressed)
};

} // namespace game
