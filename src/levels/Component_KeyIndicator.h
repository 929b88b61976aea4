#pragma once

#include "engine/object/Component.h"

namespace game {

// The sign over a keyhole that says which key it takes.
class Component_KeyIndicator : public engine::Component {
    COMPONENT(Component_KeyIndicator, engine::Component)

public:
    void ShowDeadInfoPopup(); // why it takes none while its land is dead
};

} // namespace game
