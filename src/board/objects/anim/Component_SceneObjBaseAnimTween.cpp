/*
 * Plays an idle movement on a plain scene object: Tick lets a first pause run out and calls
 * StartAnim once. Position, rotation and scale all act on the owner itself, unlike the board
 * version, and nobody checks for rest.
 */
#include "board/objects/anim/Component_SceneObjBaseAnimTween.h"

#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_SceneObjBaseAnimTween)

using engine::Tween;

void Component_SceneObjBaseAnimTween::BeginOnFirstFrame() {
    m_delayTimer = Timer(0, m_randomAnimDelayMax);
}

void Component_SceneObjBaseAnimTween::Tick() {
    if (m_animationPlaying) return;
    if (m_delayTimer.Going())
        m_delayTimer.Update(engine::Time::Delta());
    else
        StartAnim();
}

void Component_SceneObjBaseAnimTween::StartAnim() {
    // Keeps Tick from starting a second set of sweeps on top of the first.
    m_animationPlaying = true;
    StartSweeps(Owner(), Owner(), m_pullOverallMovementScaleFactorFromRoot ? Owner()->LocalScale().x : 1);
    if (m_TweenScale != 0)
        Tween::ScaleBy(Owner(), m_TweenScale, m_animTimeScale)
            .Named(k_tweenName)
            .With(engine::Ease::InOutQuad)
            .Loops(engine::TweenLoop::PingPong);
    m_delayTimer.Reset();
}

void Component_SceneObjBaseAnimTween::StopAnim() {
    m_animationPlaying = false;
    // Sweeps and scaling share the name, so this one call ends them all. Tick begins again after
    // the pause; use DisableAnim to keep the object still.
    Tween::StopNamed(Owner(), k_tweenName);
    m_delayTimer.Reset();
}

engine::Bounds Component_SceneObjBaseAnimTween::GetMovementBounds() const {
    // Measured from where the object is at the time of the call.
    return SweepAround(Owner()->LocalPosition());
}

} // namespace game
