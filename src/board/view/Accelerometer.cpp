/*
 * Measures how far the acceleration reading has moved from the one taken when the camera stopped.
 * Tick watches the main camera, takes a new rest point once for each stop and averages the latest
 * differences from it. AccelerometerParallaxLayer uses that mean only while CameraConsideredStill
 * is true.
 */
#include "board/view/Accelerometer.h"

#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Accelerometer)

static engine::Vec3 Now() {
    // A device that gives no reading counts as zero, at rest and later, so its tilt stays zero.
    return engine::Input::Acceleration().value_or(engine::Vec3());
}

bool Accelerometer::CameraConsideredStill() const {
    constexpr int K_MIN_FRAMES_WITHOUT_CAMERA_MOVEMENT_TO_DECLARE_STOPPED = 3;
    // Both are needed: a single long frame could use up the half second alone.
    return m_cameraStoppedTimer.Done() &&
           m_framesSinceCameraMovement >= K_MIN_FRAMES_WITHOUT_CAMERA_MOVEMENT_TO_DECLARE_STOPPED;
}

void Accelerometer::SetUpOnCreate() {
    m_cameraRestPoint = Now();
}

void Accelerometer::Tick() {
    constexpr std::size_t K_CAMERA_REST_DELTA_SMOOTH_COUNT = 10;
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const engine::Vec2 cameraPosition = camera->Owner()->Position().XY();
    if (std::exchange(m_cameraPosition, cameraPosition) != cameraPosition) {
        m_framesSinceCameraMovement = 0;
        m_cameraStoppedTimer.Reset();
        m_cameraRestPointUpdatedYetOnStop = false;
    } else {
        ++m_framesSinceCameraMovement;
        m_cameraStoppedTimer.Update(engine::Time::Delta());
    }
    if (!m_cameraRestPointUpdatedYetOnStop && CameraConsideredStill()) {
        m_cameraRestPoint = Now();
        m_cameraRestPointUpdatedYetOnStop = true;
        // The old differences were taken from the former rest point and would distort the mean.
        m_cameraRestDeltaHistory.clear();
    }
    m_cameraRestDeltaHistory.push_back(Now() - m_cameraRestPoint);
    if (m_cameraRestDeltaHistory.size() > K_CAMERA_REST_DELTA_SMOOTH_COUNT)
        m_cameraRestDeltaHistory.pop_front();
    engine::Vec3 sum;
    for (const engine::Vec3 delta : m_cameraRestDeltaHistory) sum += delta;
    // A difference was added just above, so the divisor is at least 1.
    CameraRestDeltaSmoothed = sum / float(m_cameraRestDeltaHistory.size());
}

} // namespace game
