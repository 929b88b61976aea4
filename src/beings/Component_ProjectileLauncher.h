#pragma once

#include "engine/object/Component.h"

namespace game {

class Being;
class DrawnObject;

// The place from which a being shoots; it hangs below its object.
class Component_ProjectileLauncher : public engine::Component {
    COMPONENT(Component_ProjectileLauncher, engine::Component)

public:
    static Component_ProjectileLauncher* Of(const Being& being); // null: it has none

    void StartShootingAt(DrawnObject& target);
    void StopShooting();
};

} // namespace game
