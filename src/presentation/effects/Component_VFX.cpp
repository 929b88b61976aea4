#include "presentation/effects/Component_VFX.h"

#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"

#include <cmath>
#include <limits>

namespace game {

using engine::Vec2;
using engine::Vec3;

REGISTER_COMPONENT(Component_VFX)
REGISTER_COMPONENT(Component_CurvedVFX)
REGISTER_COMPONENT(Component_SideVFX)
REGISTER_COMPONENT(Component_Floaty_VFX)

static float DegreesOf(Vec2 way) {
    return std::atan2(way.y, way.x) * Globals::k_RadiansToDegrees;
}
static Vec2 Towards(float degrees) {
    const float angle = degrees * Globals::k_DegreesToRadians;
    return {std::cos(angle), std::sin(angle)};
}

Vec3 Component_VFX::TargetPosition() const {
    return m_target.object ? m_target.Position() : Owner()->Position();
}
float Component_VFX::DegreesToTarget() const {
    return DegreesOf((TargetPosition() - Owner()->Position()).XY());
}

void Component_VFX::OnInit(const FXConfig* config, FXTarget target) {
    constexpr double k_timeout = 10;
    m_target = std::move(target);
    m_isFollowing = false;
    m_elapsed = 0;
    m_nearest = std::numeric_limits<float>::max();
    m_timeout = engine::Time::Now() + k_timeout;
    Owner()->SetPosition({Owner()->Position().x, Owner()->Position().y, TargetPosition().z});
    Launch(config);
}

void Component_VFX::LaunchAt(float degrees) {
    m_velocity = Towards(degrees) * Globals::Random(_initialVelVariance.x, _initialVelVariance.y);
}
void Component_VFX::Launch(const FXConfig*) {
    LaunchAt(DegreesToTarget());
    StartFollowing();
}

void Component_VFX::OnUpdate() {
    if (engine::Time::Now() >= m_timeout) return DestroyImmediately();
    if (!m_isFollowing || IsExpired()) return;
    const float seconds = engine::Time::Delta();
    const Vec3 target = TargetPosition(), place = Owner()->Position();
    const float distance = Distance(place.XY(), target.XY());
    m_elapsed += seconds;
    m_nearest = std::min(m_nearest, distance);

    const float speed =
        engine::MoveTowards(m_velocity.Length(), _advOptions.MaxVel, seconds * _advOptions.Acceleration);
    const float steering = _advOptions.TimeAngleAccelMulti / std::max(m_nearest, 0.001f) + m_elapsed * 2;
    const float heading = DegreesOf(m_velocity);
    const float turn = std::remainder(DegreesToTarget() - heading, 360.f);
    const float most = seconds * steering * _advOptions.AngleAcceleration;
    m_velocity = Towards(heading + std::clamp(turn, -most, most)) * speed;

    if (distance - seconds * speed < _advOptions.MinDist) {
        Owner()->SetPosition(target);
        return Expire();
    }
    Owner()->SetPosition(place + Vec3(m_velocity * seconds));
    if (Distance(Owner()->Position().XY(), target.XY()) < _advOptions.MinDist) Expire();
}

// --- How they set off ---

static float DrawFrom(Vec2 range) {
    return Globals::Random(range.x, range.y);
}

void Component_CurvedVFX::Launch(const FXConfig*) {
    LaunchAt(DegreesToTarget() + DrawFrom(_initialAngleVariance));
    StartFollowing();
}

void Component_SideVFX::Launch(const FXConfig*) {
    const bool isRightOfTarget = std::fabs(DegreesToTarget()) > 90;
    LaunchAt(DrawFrom(isRightOfTarget ? _leftInitialAngle : _rightInitialAngle));
    StartFollowing();
}

void Component_Floaty_VFX::Launch(const FXConfig* config) {
    if (!config) return Component_SideVFX::Launch(config);
    Owner()->SetLocalScale({0, 0, 1});
    engine::Tween::ScaleTo(Owner(), Vec2{config->Scale, config->Scale}, config->Duration * 0.3f);
    engine::Tween::MoveBy(Owner(), {config->MoveX, config->MoveY}, config->Duration * 0.9f)
        .With(engine::Ease::OutQuint);
    engine::Tween::Delay(Owner(), config->Duration, [this] { Component_SideVFX::Launch(nullptr); });
}
void Component_Floaty_VFX::OnCleanup() {
    engine::Tween::StopAll(Owner());
}

} // namespace game
