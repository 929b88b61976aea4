/*
 * Turns its owner to 0 degrees for left and 180 for right, after the sign of its last movement
 * along x. Each AfterTick chooses the side, remembers the new x and takes one limited step towards
 * the goal angle.
 */
#include "board/objects/anim/VGRotator.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(VGRotator)

float VGRotator::PlaceX() const {
    return Owner()->Position().x;
}

bool VGRotator::InTheMiddleOfAFlip() const {
    return Owner()->LocalRotation().y != GoalAngle();
}

void VGRotator::LookTowards(float x) {
    m_previousX = PlaceX();
    m_looksRight = x > m_previousX;
}

void VGRotator::BeginOnFirstFrame() {
    m_previousX = PlaceX();
    m_looksRight = Owner()->LocalRotation().y == 180;
}

void VGRotator::AfterTick() {
    constexpr float k_degreesPerSecond = 900;
    const float direction = Enabled ? DirectionToFace() : 0;
    // Zero keeps the side, so what stops moving goes on looking the same way.
    if (direction != 0) m_looksRight = direction > 0;
    // Only after DirectionToFace, which compares with the old value.
    m_previousX = PlaceX();
    if (!InTheMiddleOfAFlip()) return;
    engine::Vec3 angles = Owner()->LocalRotation();
    const float step = k_degreesPerSecond * engine::Time::Delta();
    // A frame of 0.02 seconds allows 18 degrees. The clamp lands exactly on the goal, which the
    // exact comparison in InTheMiddleOfAFlip needs.
    angles.y = std::clamp(GoalAngle(), angles.y - step, angles.y + step);
    Owner()->SetLocalRotation(angles);
}

} // namespace game
