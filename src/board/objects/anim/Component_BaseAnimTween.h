#pragma once

#include "board/objects/anim/IdleAnim.h"
#include "data/time/Timer.h"

#include <optional>

namespace game {

class DrawnObject;

// The idle movement of a board object. It waits until the object has been at rest for a while, and may jitter
// now and then.
class Component_BaseAnimTween : public IdleAnim {
    COMPONENT(Component_BaseAnimTween, IdleAnim)

public:
    engine::Vec2 m_jitterAmount;     // none: no jitter
    engine::Vec2 m_jitterDelayRange; // seconds from one to the next
    FIELDS_WITH_BASE(Component_BaseAnimTween, IdleAnim, m_jitterAmount, m_jitterDelayRange)

    void StartAnim() override;
    void StopAnim() override;
    engine::Bounds GetMovementBounds() const override;

    void SetUpOnCreate() override;
    void Tick() override;

private:
    void Update_Jitter();

    engine::Ref<DrawnObject> m_owner;
    Timer m_delayTimer;
    std::optional<Timer> m_jitterTimer; // while it jitters
    int m_numFramesWithNoAnim = 0, m_framesToNextLook = 0;
    bool m_isSwaying = false;
};

} // namespace game
