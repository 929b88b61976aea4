/*
 * Scales its object up step by step while Grow is called, and lets Tick shrink it once the calls
 * have stopped, disabling itself again at the original size.
 */
#include "board/touch/SceneObjectTouchScale.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(SceneObjectTouchScale)

static constexpr float scalePerSecond = 2;

template <class Change>
static engine::Vec3 OnEachAxis(engine::Vec3 scale, engine::Vec3 original, Change change) {
    return {change(scale.x, original.x), change(scale.y, original.y), change(scale.z, original.z)};
}

void SceneObjectTouchScale::SetUpOnCreate() {
    m_originalScale = Owner()->LocalScale();
    SetEnabled(false);
}

void SceneObjectTouchScale::Grow(float limit) {
    SetEnabled(true);
    m_framesWithNoIncrease = 0;
    const float step = scalePerSecond * engine::Time::Delta();
    // At 60 frames a second a step is 0.033, so a limit of 0.35 is reached after 11 frames.
    Owner()->SetLocalScale(
        OnEachAxis(Owner()->LocalScale(), m_originalScale,
                   [&](float scale, float original) { return std::min(scale + step, original + limit); }));
}

void SceneObjectTouchScale::Tick() {
    constexpr int k_framesBeforeShrinking = 3;
    // Grow sets the count back to 0, so shrinking begins with the fourth Tick in a row without it.
    if (++m_framesWithNoIncrease <= k_framesBeforeShrinking) return;
    const float step = scalePerSecond * engine::Time::Delta();
    Owner()->SetLocalScale(
        OnEachAxis(Owner()->LocalScale(), m_originalScale,
                   [&](float scale, float original) { return std::max(scale - step, original); }));
    // The comparison can be exact, since max ends on the original value itself.
    if (Owner()->LocalScale() == m_originalScale) SetEnabled(false);
}

} // namespace game
