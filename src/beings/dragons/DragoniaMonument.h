#pragma once

#include "engine/object/Component.h"

namespace game {

// A monument that becomes the next of its chain when dragons have worked enough on it.
class DragoniaMonument : public engine::Component {
    COMPONENT(DragoniaMonument, engine::Component)

public:
    void Tapped(); // asks whether all dragons shall work on it

    void BeginOnFirstFrame() override;
    void Tick() override;
};

} // namespace game
