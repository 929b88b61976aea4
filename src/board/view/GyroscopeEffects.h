/*
 * Declares effects that follow the turning of the device. The base reads the gyroscope and scales
 * the degrees; a subclass says in Move what shifts. Two of them slide texture offsets, and one
 * moves its own object.
 */
#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Material.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {
class Picture;
}

namespace game {

// Something that moves as the device is turned. Where there is no gyroscope it switches itself off.
class GyroscopeEffect : public engine::Component {
    COMPONENT(GyroscopeEffect, engine::Component)

public:
    // Movement for one degree: turning about the y axis moves along x, and turning about x moves
    // along y. A negative value reverses the way.
    float m_xMovementPerDegreeRotation = 1, m_yMovementPerDegreeRotation = 1;
    FIELDS(GyroscopeEffect, m_xMovementPerDegreeRotation, m_yMovementPerDegreeRotation)

    void EnableGyroscope() { SetEnabled(true); }
    void DisableGyroscope() { SetEnabled(false); }

    void BeginOnFirstFrame() override;
    void Tick() override;

protected:
    // Gets the movement since the last tick and not a total, so an override has to add it up. The
    // yaw isn't scaled by the factors above.
    virtual void Move(engine::Vec2 movement, float yawDegrees) = 0;
};

// Slides the shine over frames.
class GyroReflectionOffsetController : public GyroscopeEffect {
    COMPONENT(GyroReflectionOffsetController, GyroscopeEffect)

public:
    std::vector<engine::Ref<engine::Picture>> gyroTextures;
    FIELDS_WITH_BASE(GyroReflectionOffsetController, GyroscopeEffect, gyroTextures)

    void InitTextures(const std::vector<engine::Object*>& frames);

private:
    void Move(engine::Vec2 movement, float yawDegrees) override;
};

// The same for materials that several pictures share; the shine runs the other way.
class GyroReflectionOffsetController_UGUI : public GyroscopeEffect {
    COMPONENT(GyroReflectionOffsetController_UGUI, GyroscopeEffect)

public:
    std::vector<engine::MaterialPtr> gyroTexturesMaterials;
    FIELDS_WITH_BASE(GyroReflectionOffsetController_UGUI, GyroscopeEffect, gyroTexturesMaterials)

    void OnEnabled() override { m_offset = {}; }

private:
    void Move(engine::Vec2 movement, float yawDegrees) override;
    // The running total, back at zero whenever the effect is enabled.
    engine::Vec2 m_offset;
};

class GyroscopeEffect_TransformMovement : public GyroscopeEffect {
    COMPONENT(GyroscopeEffect_TransformMovement, GyroscopeEffect)

public:
    bool m_rotateAroundZWithYaw = false;
    FIELDS_WITH_BASE(GyroscopeEffect_TransformMovement, GyroscopeEffect, m_rotateAroundZWithYaw)

    void OnEnabled() override;

private:
    void Move(engine::Vec2 movement, float yawDegrees) override;
};

} // namespace game
