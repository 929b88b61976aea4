#pragma once

#include "engine/base/DateTime.h"

#include <cstdint>
#include <string>

namespace game {

// Spans of time as short texts for dialogs.
class TimeFormatUtils {
public:
    static std::int64_t GetEpochTimeInMs();
    static engine::TimeSpan GetRelative(const engine::DateTime& date); // how long ago

    static std::string AsElapsed(engine::TimeSpan span); // "3 hours ago"
    // "30h 5m": hours and minutes, or minutes and seconds.
    static std::string AsTimeRemaining(engine::TimeSpan span);
    static std::string InTwoUnits(engine::TimeSpan span);        // "3 hr, 5 min"
    static std::string Get2DigitsTimeFromSeconds(float seconds); // "1d 2h", never translated
};

} // namespace game
