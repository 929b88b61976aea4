#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"

#include <cstdint>

namespace game {

// Unix time: whole seconds since 1970, in UTC.
namespace DateTimeUtils {

inline std::int64_t GetCurrentEpochSeconds() {
    return engine::Clock::UnixSeconds();
}
inline engine::DateTime FromEpochSeconds(std::int64_t seconds) {
    const auto date = engine::DateTime::FromUnixSeconds(seconds);
    if (date.UnixSeconds() != seconds) throw engine::OutOfRange("No date is so far from 1970.");
    return date;
}

} // namespace DateTimeUtils

namespace DateTimeExtensions {

// Takes the date as it is written, whatever its kind; half a second before 1970 is -1.
inline std::int64_t ToEpochSeconds(const engine::DateTime& date) {
    return date.UnixSeconds();
}

// Takes the moment that is meant, an unspecified date as local time; rounds, halves to the even second.
inline std::int64_t ToUnixTime(const engine::DateTime& date) {
    const engine::TimeSpan since1970 = date.ToUtc() - engine::DateTime::FromUnixSeconds(0);
    return std::int64_t(engine::RoundHalfToEven(since1970.TotalSeconds()));
}

} // namespace DateTimeExtensions
} // namespace game
