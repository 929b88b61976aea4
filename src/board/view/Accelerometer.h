#pragma once

#include "data/time/Timer.h"
#include "framework/infra/Singleton.h"

#include <deque>

namespace game {

// How far the device has been tilted since the camera last came to rest.
class Accelerometer : public Singleton<Accelerometer> {
    COMPONENT(Accelerometer, engine::Component)

public:
    engine::Vec3 CameraRestDeltaSmoothed; // the mean of the last ten frames
    bool CameraConsideredStill() const;

    void SetUpOnCreate() override;
    void Tick() override;

private:
    engine::Vec3 m_cameraRestPoint;
    engine::Vec2 m_cameraPosition;
    int m_framesSinceCameraMovement = 0;
    Timer m_cameraStoppedTimer{0.5f};
    bool m_cameraRestPointUpdatedYetOnStop = false;
    std::deque<engine::Vec3> m_cameraRestDeltaHistory;
};

} // namespace game
