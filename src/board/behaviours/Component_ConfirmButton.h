#pragma once

#include "engine/object/Component.h"

namespace game {

class DrawnObject;

// The bubble over an object that asks whether its tap was meant. A tap elsewhere closes it.
class Component_ConfirmButton : public engine::Component {
    COMPONENT(Component_ConfirmButton, engine::Component)

public:
    static void ShowFor(DrawnObject& object);

    void Clicked();
    void OnHide();
    METHODS(Component_ConfirmButton, Clicked, OnHide)

private:
    engine::Ref<DrawnObject> forObject;
};

} // namespace game
