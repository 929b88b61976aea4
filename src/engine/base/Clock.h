#pragma once

#include "engine/base/DateTime.h"

// The device's wall clock. Tests set it.
namespace engine::Clock {

DateTime UtcNow();
DateTime LocalNow();
std::int64_t UnixSeconds(); // UTC, whole seconds

// How far local time is ahead of UTC at that moment.
TimeSpan LocalOffset(DateTime utc = UtcNow());

// Stops the clock at a moment; from then on only Advance moves it.
void Set(DateTime utc);
void Advance(TimeSpan span);
void SetLocalOffset(TimeSpan offset);
void Reset(); // back to the device's clock

} // namespace engine::Clock
