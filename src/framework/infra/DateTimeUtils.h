#pragma once

#include "engine/base/Clock.h"

#include <cstdint>

namespace game {

// Unix time: whole seconds since 1970, in UTC.
namespace DateTimeUtils {

inline std::int64_t GetCurrentEpochSeconds() {
    return engine::Clock::UnixSeconds();
}
inline engine::DateTime FromEpochSeconds(std::int64_t seconds) {
    return engine::DateTime::FromUnixSeconds(seconds);
}

} // namespace DateTimeUtils

namespace DateTimeExtensions {

// Takes the date as it is written, whatever its kind; half a second before 1970 is -1.
inline std::int64_t ToEpochSeconds(const engine::DateTime& date) {
    return date.UnixSeconds();
}

} // namespace DateTimeExtensions
} // namespace game
