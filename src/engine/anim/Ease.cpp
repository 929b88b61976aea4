/*
 * Computes easing from one accelerating function for each family. Eased settles both ends and the
 * curves without a family first, then mirrors or halves the family's function for the out and
 * in-out forms. The functions may therefore miss 0 or 1 slightly at the ends, as Exponential does
 * at 0.
 */
#include "engine/anim/Ease.h"

#include "engine/base/Math.h"

namespace engine {
namespace {

template <int exponent> float Power(float t) {
    float result = t;
    for (int i = 1; i < exponent; ++i) result *= t;
    return result;
}
float Sine(float t) {
    return 1 - std::cos(t * k_pi / 2);
}
float Exponential(float t) {
    return std::exp2(10 * (t - 1));
}
float Circle(float t) {
    return 1 - std::sqrt(1 - t * t);
}
float Bounce(float t) { // hops that grow
    struct Hop {
        float end, middle, height;
    };
    constexpr Hop k_hops[] = {
        {1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    // Time runs backwards through the hops. At t = 0.5 this is 1.375, in the second hop, and the
    // result is 1 - 0.015625 - 0.75 = 0.234375.
    t = (1 - t) * 2.75f;
    const Hop* hop = k_hops;
    while (t > hop->end) ++hop;
    return 1 - (t - hop->middle) * (t - hop->middle) - hop->height;
}
float Back(float t) {
    constexpr float k_overshoot = 1.70158f; // by a tenth of the way
    return t * t * ((k_overshoot + 1) * t - k_overshoot);
}
float Elastic(float t) {
    constexpr float k_period = 0.3f;
    // The shift by a quarter period puts a crest of the sine at t = 1, so the swing arrives at
    // exactly 1.
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - k_period / 4) * 2 * k_pi / k_period);
}
float Spring(float t) {
    const float wobble = std::sin(t * k_pi * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f);
    return (wobble + t) * (1 + 1.2f * (1 - t));
}
float Punch(float t) {
    return std::exp2(-10 * t) * std::sin(t * 2 * k_pi / 0.3f);
}

// The accelerating form of each family, in the order of the enumeration: in, out, in-out.
constexpr float (*k_families[])(float) = {Power<2>,    Power<3>, Power<4>, Power<5>, Sine,
                                          Exponential, Circle,   Bounce,   Back,     Elastic};

} // namespace

float Eased(Ease ease, float t) {
    if (t <= 0) return 0;
    if (t >= 1) return ease == Ease::Punch ? 0.f : 1.f;
    if (ease == Ease::Linear) return t;
    if (ease == Ease::Spring) return Spring(t);
    if (ease == Ease::Punch) return Punch(t);

    // OutBounce is 24, which becomes 22: 22 / 3 is family 7, Bounce, and the remainder 1 is the
    // out form. The table's order must match the enumeration.
    const int place = int(ease) - (ease > Ease::Spring ? 2 : 0); // without the two that have no family
    const auto in = k_families[place / 3];
    if (place % 3 == 0) return in(t);
    if (place % 3 == 1) return 1 - in(1 - t);
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

} // namespace engine
