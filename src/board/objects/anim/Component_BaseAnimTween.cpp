/*
 * Starts the idle sway of a board object once it rests at its original local transform, and stops
 * it when another movement needs the object. Tick waits for the delay, then for some frames of
 * rest, and calls StartAnim. StopAnim leaves the object where it is, so somebody must bring it
 * back to its original transform before the sway can begin again.
 */
#include "board/objects/anim/Component_BaseAnimTween.h"

#include "board/objects/DrawnObject.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "ui/GuiManager.h"

namespace game {

REGISTER_COMPONENT(Component_BaseAnimTween)

using engine::Tween;
using engine::Time::Delta;

static constexpr const char* k_jitterName = "BaseJitter";

void Component_BaseAnimTween::SetUpOnCreate() {
    constexpr float k_defaultPause = 3;
    m_owner = Get<DrawnObject>();
    if (!m_owner) {
        GuiManager::ErrorMessage("Tried to add a Component_BaseAnimTween to a non-DrawnObject: " + Name());
        return Destroy(this);
    }
    m_delayTimer = m_randomAnimDelayMax > 0 ? Timer(0, m_randomAnimDelayMax) : Timer(k_defaultPause);
}

void Component_BaseAnimTween::Tick() {
    constexpr int k_replayAnimFrameTimeout = 5, k_framesBetweenLooks = 10;
    // While there is a jitter timer, Tick does nothing else. StopAnim clears it, and the watch for
    // rest goes on.
    if (m_jitterTimer) return Update_Jitter();
    // While it sways, looking now and then is enough: most objects of a camp do.
    if (m_framesToNextLook > 0) {
        --m_framesToNextLook;
        return;
    }
    if (!m_owner->AtOriginalLocalTransform()) {
        // Frames of rest must follow one another; a single frame away starts the count anew.
        m_numFramesWithNoAnim = 0;
        if (m_isSwaying) m_framesToNextLook = k_framesBetweenLooks;
        return;
    }
    if (m_delayTimer.Going()) return m_delayTimer.Update(Delta());
    // The sway starts on the fifth such frame, counted only after the delay has run out.
    if (++m_numFramesWithNoAnim < k_replayAnimFrameTimeout) return;
    m_numFramesWithNoAnim = 0;
    m_isSwaying = false;
    // Another movement may just pass through the place of rest.
    if (Tween::CountKind(Owner(), "") == 0 && Tween::CountKind(m_owner->LocalPositionAnimTarget(), "") == 0)
        StartAnim();
}

void Component_BaseAnimTween::StartAnim() {
    // With a root scale of 1.5, a sweep of 0.2 becomes 0.3.
    const float factor = m_pullOverallMovementScaleFactorFromRoot ? m_owner->Root()->LocalScale().x : 1;
    StartSweeps(m_owner->LocalPositionAnimTarget(), Owner(), factor);
    if (m_jitterAmount != engine::Vec2{}) m_jitterTimer.emplace(m_jitterDelayRange.x, m_jitterDelayRange.y);
    m_delayTimer.Reset();
    m_isSwaying = true;
}

void Component_BaseAnimTween::StopAnim() {
    // The sweep moves one node and turns another, so the name must be stopped on both.
    Tween::StopNamed(m_owner->LocalPositionAnimTarget(), k_tweenName);
    Tween::StopNamed(Owner(), k_tweenName);
    if (m_jitterTimer) Tween::StopNamed(m_owner->LocalPositionAnimTarget(), k_jitterName);
    m_jitterTimer.reset();
    m_delayTimer.Reset();
}

void Component_BaseAnimTween::Update_Jitter() {
    m_jitterTimer->Update(Delta());
    if (m_jitterTimer->Going()) return;
    Tween::ShakePosition(m_owner->LocalPositionAnimTarget(), m_jitterAmount, 0.5f).Named(k_jitterName);
    m_jitterTimer->Reset();
}

engine::Bounds Component_BaseAnimTween::GetMovementBounds() const {
    // Measured from the place of rest, so the bounds stay put while the object sways.
    return SweepAround(m_owner->OriginalPosition());
}

} // namespace game
