#pragma once

#include "data/Range.h"
#include "engine/anim/Tween.h"
#include "engine/object/Component.h"

namespace game {

// Something that hovers up and down without end.
class VGFlying : public engine::Component {
    COMPONENT(VGFlying, engine::Component)

public:
    float displacementY = 0.22f, animationDuration = 2; // seconds from the lowest place to the highest
    FIELDS(VGFlying, displacementY, animationDuration)

    void Init(float height, float seconds, RangeF startDelay);
    void StartFlying();
    void StopFlying() { m_bob.Stop(); }

    void BeginOnFirstFrame() override { StartFlying(); }

private:
    RangeF m_animationDelayRange{0, 1};
    engine::Tween m_bob;
};

} // namespace game
