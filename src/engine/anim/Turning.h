#pragma once

#include "engine/object/Component.h"

namespace engine {

// Turns its object without end: rays of light, waiting signs.
class Turning final : public Component {
    COMPONENT(Turning, Component)
public:
    float degreesPerSecond = 40;
    FIELDS(Turning, degreesPerSecond)

    void Tick() override;
};

} // namespace engine
