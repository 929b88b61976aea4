/*
 * Keeps the game's frame clock in one shared state, which Advance moves once a frame and the
 * readers return as stored.
 */
#include "engine/base/Time.h"

namespace engine::Time {
namespace {

struct State {
    float delta = 0, unscaledDelta = 0, scale = 1;
    double now = 0, realNow = 0;
    int frame = 0;
} s_state;

} // namespace

float Delta() {
    return s_state.delta;
}
float UnscaledDelta() {
    return s_state.unscaledDelta;
}
double Now() {
    return s_state.now;
}
double RealNow() {
    return s_state.realNow;
}
int Frame() {
    return s_state.frame;
}
float Scale() {
    return s_state.scale;
}
void SetScale(float scale) {
    s_state.scale = scale;
}

void Advance(float seconds) {
    s_state.unscaledDelta = seconds;
    // The scale counts from the next Advance on: 0.5 seconds at scale 2 give a delta of 1.
    s_state.delta = seconds * s_state.scale;
    s_state.now += s_state.delta;
    s_state.realNow += seconds;
    ++s_state.frame;
}

void Reset() {
    // This also puts the scale back to 1.
    s_state = {};
}

} // namespace engine::Time
