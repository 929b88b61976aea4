/*
 * Each tick lowers the z angle by speed times unscaled frame time; fmod keeps it within one turn,
 * preserving float precision.
 */
#include "engine/anim/Turning.h"

#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

#include <cmath>

namespace engine {

REGISTER_COMPONENT(Turning)

void Turning::Tick() {
    Vec3 degrees = Owner()->LocalRotation();
    degrees.z = std::fmod(degrees.z - degreesPerSecond * Time::UnscaledDelta(), 360.f);
    Owner()->SetLocalRotation(degrees);
}

} // namespace engine
