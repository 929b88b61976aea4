#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

// Shifts scenery as the device is tilted. While the camera moves it eases back to its place.
class AccelerometerParallaxLayer : public engine::Component {
    COMPONENT(AccelerometerParallaxLayer, engine::Component)

public:
    float m_acclerometerSensitivity = 0;
    FIELDS(AccelerometerParallaxLayer, m_acclerometerSensitivity)

    void BeginOnFirstFrame() override;
    void AfterTick() override;

private:
    engine::Vec3 m_startingLocalPosition;
};

} // namespace game
