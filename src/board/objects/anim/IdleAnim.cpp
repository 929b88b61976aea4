/*
 * Holds what both kinds of idle movement share: endless tweens for position and rotation under one
 * name, and the area the position sweeps over. Subclasses decide when to start them and on which
 * nodes.
 */
#include "board/objects/anim/IdleAnim.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(IdleAnim)

using engine::Tween;
using engine::TweenLoop;

void IdleAnim::DisableAnim() {
    // Stops first, because switching off alone would leave the endless tweens to the tween system.
    if (IsEnabled()) StopAnim();
    SetEnabled(false);
}

void IdleAnim::StartSweeps(engine::Object* moved, engine::Object* turned, float factor) const {
    if (m_TweenPosX != 0 || m_TweenPosY != 0)
        Tween::MoveBy(moved, engine::Vec2{m_TweenPosX, m_TweenPosY} * factor, m_animTimePos)
            .Named(k_tweenName)
            .With(m_PosEase)
            .Loops(TweenLoop::PingPong);
    if (m_TweenRot != 0)
        Tween::RotateBy(turned, m_TweenRot, m_animTimeRot)
            .Named(k_tweenName)
            .With(m_RotLoop == TweenLoop::Restart ? engine::Ease::Linear : m_RotEase)
            .Loops(m_RotLoop);
}

engine::Bounds IdleAnim::SweepAround(engine::Vec3 place) const {
    // The sweep goes from the place to one side only: from x 2 with -0.3 it covers 1.7 to 2.
    return {{place.x + std::min(0.f, m_TweenPosX), place.y + std::min(0.f, m_TweenPosY), place.z},
            {place.x + std::max(0.f, m_TweenPosX), place.y + std::max(0.f, m_TweenPosY), place.z}};
}

} // namespace game
