#pragma once

#include "data/Range.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace game {

class DrawnObject;

// Steers its board object: it bursts out to some side, then curves towards its target.
class Component_BurstToTarget : public engine::Component {
    COMPONENT(Component_BurstToTarget, engine::Component)

public:
    RangeF BurstVelocityComponentRange{-2, 2}; // units a second at the start, to the side and up
    float Acceleration = 10, MaxSpeed = 4;

    void SetTarget(engine::Object* target) { m_burstTarget = target; }
    bool ReachedTarget() const; // or will in this frame

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    engine::Ref<engine::Object> m_burstTarget;
    engine::Ref<DrawnObject> m_owner;
    engine::Vec2 m_velocity;
};

} // namespace game
