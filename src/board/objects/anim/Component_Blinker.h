#pragma once

#include "engine/object/Component.h"

namespace engine {
class Routine;
}

namespace game {

// Closed eyelids, on the board or on a canvas: they show for a moment now and then, sometimes twice in a row.
class Component_Blinker : public engine::Component {
    COMPONENT(Component_Blinker, engine::Component)

public:
    void OnEnabled() override;

private:
    engine::Routine BlinkNowAndThen();
    void Show(bool closed);
};

} // namespace game
