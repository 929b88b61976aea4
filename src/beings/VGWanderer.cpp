/*
 * Moves its object between points, with a rest before each walk. Whether m_destination is set
 * tells walking from resting. Init must come before the first rest ends, since the function that
 * it stores chooses the point.
 */
#include "beings/VGWanderer.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(VGWanderer)

void VGWanderer::Init(float speed, float speedFactor, RangeF idleTimeRange, Destination getDestination,
                      int zoneId) {
    m_speed = speed * speedFactor;
    m_idleTimer = Timer(idleTimeRange);
    m_getDestination = std::move(getDestination);
    m_zoneId = zoneId;
}

void VGWanderer::StartWandering() {
    m_idleTimer.Reset();
    SetEnabled(true);
}
void VGWanderer::StopWandering() {
    // Forgets the point, so that the next start begins with a rest.
    m_destination.reset();
    SetEnabled(false);
}

void VGWanderer::Tick() {
    if (!m_destination) {
        m_idleTimer.Update(engine::Time::Delta());
        if (m_idleTimer.Done()) m_destination = m_getDestination(m_zoneId);
        return;
    }
    const engine::Vec2 at = Owner()->Position().XY();
    const engine::Vec2 way = *m_destination - at;
    const float step = m_speed * engine::Time::Delta();
    // With speed 2 and 0.1 seconds a step is 0.2, so from 0.15 away it lands exactly on the point
    // and doesn't overshoot. A way of length 0 arrives too and is never normalized.
    const bool arrives = way.Length() <= step;
    const engine::Vec2 next = arrives ? *m_destination : at + way.Normalized() * step;
    Owner()->SetPosition({next.x, next.y, next.y}); // who stands lower is in front
    if (!arrives) return;
    m_destination.reset();
    m_idleTimer.Reset();
}

} // namespace game
