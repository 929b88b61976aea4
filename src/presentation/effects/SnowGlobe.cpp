#include "presentation/effects/SnowGlobe.h"

#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(SnowGlobeSnowParticle)
REGISTER_COMPONENT(SnowGlobeSnowSystem)

static constexpr float k_velocityCap = 2, k_turnMax = 0.2f;

static Vec2 AnyWay(float most) {
    return {Globals::Random(-most, most), Globals::Random(-most, most)};
}

void SnowGlobeSnowParticle::SetUpOnCreate() {
    m_velocity = AnyWay(k_velocityCap);
    m_turn = AnyWay(k_turnMax);
    m_previous = Owner()->LocalPosition().XY();
}

void SnowGlobeSnowParticle::Step(float radius, bool wasShaken, float seconds) {
    constexpr float k_gravity = -0.001f;
    if (wasShaken) m_velocity = AnyWay(k_velocityCap) * Globals::Random(10, 50);
    m_velocity.y += k_gravity * seconds;
    Vec2 place = Owner()->LocalPosition().XY() + m_velocity;
    m_velocity = m_velocity * (1 - Globals::Random(0, 0.05f) * seconds);
    m_velocity = {std::clamp(m_velocity.x, -k_velocityCap, k_velocityCap),
                  std::clamp(m_velocity.y, -k_velocityCap, k_velocityCap)};
    place += m_velocity * seconds;
    if (place.Length() >= radius) {
        place = m_previous;
        m_velocity = -m_velocity * (Globals::Random(0.3f, 0.6f) * seconds) + m_turn * seconds;
        if (Globals::Chance(0.97f)) m_turn = AnyWay(k_turnMax);
    }
    m_previous = place;
    Owner()->SetLocalPosition(engine::Vec3(place));
}

void SnowGlobeSnowSystem::BeginOnFirstFrame() {
    for (SnowGlobeSnowParticle* flake : Owner()->GetAllInChildren<SnowGlobeSnowParticle>())
        m_snow.emplace_back(flake);
    m_previousPosition = Owner()->Position().XY();
    m_globeRadius = (m_sideMarker_right->LocalPosition().x - m_sideMarker_left->LocalPosition().x) / 2;
}

void SnowGlobeSnowSystem::Tick() {
    constexpr float k_moveThreshold = 0.02f; // a frame
    const Vec2 position = Owner()->Position().XY(),
               way = position - std::exchange(m_previousPosition, position);
    const bool moves = std::max(std::fabs(way.x), std::fabs(way.y)) >= k_moveThreshold;
    m_wasShaken = std::exchange(m_hasMoved, moves) && moves && !m_wasShaken;
    for (const auto& flake : m_snow)
        if (flake) flake->Step(m_globeRadius, m_wasShaken, engine::Time::Delta());
}

} // namespace game
