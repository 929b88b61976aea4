/*
 * Turns spans of time into short texts, starting at the largest unit that is present and cutting
 * off whatever is smaller than the last unit shown. Most texts are looked up in Localization with
 * the number passed along, while Get2DigitsTimeFromSeconds writes fixed letters.
 */
#include "data/time/TimeFormatUtils.h"

#include "engine/base/Clock.h"
#include "engine/base/TextFormat.h"
#include "texts/Localization.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace game {

// Builds the key from the unit's name, so "Hour" looks up Script/Time_Hour_Unit; a new unit needs
// a text under such a key.
static std::string TimeUnit(const char* unit, std::int64_t number) {
    return Localization::Translate(FormatText("Script/Time_{0}_Unit", unit), number);
}

std::int64_t TimeFormatUtils::GetEpochTimeInMs() {
    return Clock::UtcNow().UnixMilliseconds();
}
TimeSpan TimeFormatUtils::GetRelative(const DateTime& date) {
    return Clock::UtcNow() - date;
}

// Only the largest unit counts: 90 minutes pass the hour check with 1 and use
// Script/CloudSave_LastSave_Hours_Singular.
std::string TimeFormatUtils::AsElapsed(TimeSpan span) {
    const auto text = [](const char* unit, int number) {
        const char* form = number == 1 ? "Singular" : "Plural";
        return Localization::Translate(FormatText("Script/CloudSave_LastSave_{0}_{1}", unit, form), number);
    };
    if (span.Days() >= 1) return text("Days", span.Days());
    if (span.Hours() >= 1) return text("Hours", span.Hours());
    if (span.Minutes() >= 1) return text("Minutes", span.Minutes());
    return Localization::Translate("Script/CloudSave_LastSave_JustNow");
}

std::string TimeFormatUtils::AsTimeRemaining(TimeSpan span) {
    // Working from total seconds lets the hours pass 24: 108300 seconds give 30 hours and 5
    // minutes. A negative span counts as 0.
    const std::int64_t seconds = std::max<std::int64_t>(span.Ticks(), 0) / TimeSpan::k_ticksPerSecond;
    if (seconds >= 3600)
        return TimeUnit("Hour", seconds / 3600) + " " + TimeUnit("Minute", seconds / 60 % 60);
    if (seconds >= 60) return TimeUnit("Minute", seconds / 60) + " " + TimeUnit("Second", seconds % 60);
    return TimeUnit("Second", seconds);
}

std::string TimeFormatUtils::Get2DigitsTimeFromSeconds(float seconds) {
    // Rounding to milliseconds comes before the split, so 59.9996 seconds become "1m 0s", while
    // 59.9 stay "59s".
    const TimeSpan span = TimeSpan::FromMilliseconds(std::round(double(seconds) * 1000));
    if (span.Days() >= 1) return FormatText("{0}d {1}h", span.Days(), span.Hours());
    if (span.Hours() >= 1) return FormatText("{0}h {1}m", span.Hours(), span.Minutes());
    if (span.Minutes() >= 1) return FormatText("{0}m {1}s", span.Minutes(), span.Seconds());
    return FormatText("{0}s", span.Seconds());
}

std::string TimeFormatUtils::InTwoUnits(engine::TimeSpan span) {
    span = std::max(span, engine::TimeSpan());
    const auto part = [](const char* term, int count) { return Localization::Translate(term, count); };
    const std::string hours = part("Script/Time_Hour_Plural", span.Hours());
    const std::string minutes = part("Script/Time_Minute_Plural", span.Minutes());
    const std::string seconds = part("Script/Time_Second_Plural", span.Seconds());
    // The smaller unit stays even at 0, so a day and 20 minutes reads as 1 day and 0 hours.
    if (span.Days() > 0) return part("Script/Time_Day_Plural", span.Days()) + ", " + hours;
    if (span.Hours() > 0) return hours + ", " + minutes;
    return span.Minutes() > 0 ? minutes + ", " + seconds : seconds;
}

} // namespace game
