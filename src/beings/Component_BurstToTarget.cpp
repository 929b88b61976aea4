/*
 * Flies a board object to its target with a velocity of its own. The first frame gives it a random
 * push, and each Tick then pulls it towards the target, fades the sideways part and limits the
 * speed. ReachedTarget uses the same velocity.
 */
#include "beings/Component_BurstToTarget.h"

#include "board/objects/DrawnObject.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "game/Game.h"

namespace game {

REGISTER_COMPONENT(Component_BurstToTarget)

using engine::Time::Delta;

void Component_BurstToTarget::BeginOnFirstFrame() {
    m_owner = Get<DrawnObject>();
    m_velocity = {BurstVelocityComponentRange.Random(), BurstVelocityComponentRange.Random()};
}

void Component_BurstToTarget::Tick() {
    if (Game::IsSimulationPaused() || !m_burstTarget) return;
    const engine::Vec2 direction = (m_burstTarget->Position().XY() - m_owner->Position2D()).Normalized();
    // The part of the velocity along the direction. Velocity (1, 2) towards (1, 0) splits into 1
    // ahead and (0, 2) sideways; after 0.1 seconds at acceleration 10 it is (2, 1.8).
    const float approach = m_velocity.x * direction.x + m_velocity.y * direction.y;
    const engine::Vec2 sideways = m_velocity - direction * approach;
    constexpr float k_sidewaysFading = 1; // a second; without it some would circle their target for ever
    m_velocity = m_velocity + (direction * Acceleration - sideways * k_sidewaysFading) * Delta();
    if (m_velocity.Length() > MaxSpeed) m_velocity = m_velocity.Normalized() * MaxSpeed;
    m_owner->MoveRootPosition(m_velocity * Delta());
    m_owner->UpdateZ(true); // the object itself sleeps
}

bool Component_BurstToTarget::ReachedTarget() const {
    constexpr float k_hitTargetTolerance = 0.05f;
    // Adds one frame's way, so a fast object can't skip past the target unnoticed: at speed 4 and
    // 0.02 seconds the limit is 0.13.
    return m_burstTarget && m_owner &&
           Distance(m_owner->Position2D(), m_burstTarget->Position().XY()) <
               k_hitTargetTolerance + m_velocity.Length() * Delta();
}

} // namespace game
