/*
 * Bobs its owner on the local y axis with an endless ping-pong tween, begun on the first frame
 * after a random delay. Init only stores numbers, which StartFlying reads when it builds the
 * tween.
 */
#include "board/objects/anim/VGFlying.h"

#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(VGFlying)

void VGFlying::Init(float height, float seconds, RangeF startDelay) {
    displacementY = height;
    animationDuration = seconds;
    m_animationDelayRange = startDelay;
}

void VGFlying::StartFlying() {
    StopFlying();
    // Its height alone: something else moves it sideways.
    const auto setHeight = [object = Owner()](float y) {
        const engine::Vec3 place = object->LocalPosition();
        object->SetLocalPosition({place.x, y, place.z});
    };
    // The height at the start is one end of the swing: from 0.1 with the default 0.22 it moves
    // between 0.1 and 0.32.
    const float y = Owner()->LocalPosition().y;
    m_bob = engine::Tween::Value(Owner(), y, y + displacementY, animationDuration, setHeight)
                .After(m_animationDelayRange.Random())
                .With(engine::Ease::InOutQuad)
                .Loops(engine::TweenLoop::PingPong);
}

} // namespace game
