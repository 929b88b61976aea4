/*
 * Moves its object by the smoothed tilt while the camera is still, and otherwise lets that shift
 * fade, measured from the position the object had on its first frame.
 */
#include "board/view/AccelerometerParallaxLayer.h"

#include "board/view/Accelerometer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(AccelerometerParallaxLayer)

void AccelerometerParallaxLayer::BeginOnFirstFrame() {
    m_startingLocalPosition = Owner()->LocalPosition();
}

void AccelerometerParallaxLayer::AfterTick() {
    constexpr float K_COLLAPSE_RATE = 0.3f; // of the way back, each frame
    if (!Accelerometer::Exists()) return;
    const Accelerometer& accelerometer = *Accelerometer::Instance();
    // The present shift is read back from the position, so 1 becomes 0.7, then 0.49, and so on
    // each frame.
    engine::Vec2 shift = (Owner()->LocalPosition() - m_startingLocalPosition).XY() * (1 - K_COLLAPSE_RATE);
    if (accelerometer.CameraConsideredStill()) {
        const engine::Vec3 tilt = accelerometer.CameraRestDeltaSmoothed;
        // Tilt beyond 1 counts as 1, so on neither axis does the shift exceed the sensitivity.
        shift = engine::Vec2{std::clamp(tilt.x, -1.f, 1.f), std::clamp(tilt.y, -1.f, 1.f)} *
                m_acclerometerSensitivity;
    }
    Owner()->SetLocalPosition(m_startingLocalPosition + engine::Vec3(shift));
}

} // namespace game
