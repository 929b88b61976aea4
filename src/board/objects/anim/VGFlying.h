#pragma once

#include "data/Range.h"
#include "engine/anim/Tween.h"
#include "engine/object/Component.h"

namespace game {

// Something that hovers up and down without end.
class VGFlying : public engine::Component {
    COMPONENT(VGFlying, engine::Component)

public:
    void Init(float height, float seconds, RangeF startDelay);
    void StartFlying();
    void StopFlying() { m_bob.Stop(); }

private:
    float m_displacementY = 0, m_animationDuration = 1;
    RangeF m_animationDelayRange;
    engine::Tween m_bob;
};

} // namespace game
