#pragma once

#include "engine/object/Component.h"

namespace game {

// The silhouette of the key that fits a keyhole.
class Component_KeyObject : public engine::Component {
    COMPONENT(Component_KeyObject, engine::Component)

public:
    void MakeDead();
    void MakeAlive();
    void ValidUnlockPending(); // its key lies on it
    void ValidUnlockPending_Ended();
};

} // namespace game
