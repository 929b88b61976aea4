/*
 * Compares a stored Unix second with the device clock and moves repeating appointments on to their
 * next due moment.
 */
#include "data/time/TimeStamp.h"

#include "data/time/Timer.h"
#include "engine/base/Clock.h"

#include <algorithm>

namespace game {

std::int64_t TimeStamp::GetUnixEpochSeconds() {
    return engine::Clock::UnixSeconds();
}

bool TimeStamp::HappenedWithin_Hours(int hours) const {
    const std::int64_t elapsed = GetElapsedSecondsSince();
    return elapsed >= 0 && elapsed <= std::int64_t(hours) * k_SECONDS_IN_HOUR;
}

std::int64_t TimeStamp::Appointment_GetElapsedCycles(int cycleSeconds, bool makeCurrent) {
    const std::int64_t elapsed = GetElapsedSecondsSince();
    // Further away than a cycle it was made while the clock was ahead.
    if (makeCurrent && -elapsed > std::max(cycleSeconds, 1)) ResetTo(std::max(cycleSeconds, 1));
    if (elapsed < 0) return 0;
    if (makeCurrent) Appointment_MakeCurrent(cycleSeconds);
    // Uses the age read before the stamp was moved. With a cycle of 60 seconds and a stamp 130
    // seconds old, 130 / 60 + 1 gives 3 due cycles.
    return elapsed / std::max(cycleSeconds, 1) + 1;
}

void TimeStamp::Appointment_MakeCurrent(int cycleSeconds) {
    const std::int64_t elapsed = GetElapsedSecondsSince();
    cycleSeconds = std::max(cycleSeconds, 1);
    // The remainder keeps the rhythm: 130 seconds late with a cycle of 60, the next due moment is
    // 60 - 10 = 50 seconds ahead. Exactly on time, it is a full cycle ahead.
    if (elapsed >= 0) ResetTo(int(cycleSeconds - elapsed % cycleSeconds));
}

std::string TimeStamp::GetDisplayStringOfCountdown(bool leadingZeros, int sections) const {
    return Timer::GetDisplayString(float(SecondsLeft()), leadingZeros, sections);
}

} // namespace game
