/*
 * Runs a countdown held as time left and full length, and writes lengths of time as texts. Both
 * display methods split their input into units, largest first, and hand them to JoinUnits, which
 * picks where to start and how many to show. The one for float seconds rounds up what it leaves
 * out, the one for TimeSpan cuts it off.
 */
#include "data/time/Timer.h"

#include "engine/base/TextFormat.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <cmath>

namespace game {
namespace {

struct Unit {
    std::int64_t number;
    std::string text;
};

// So many units from the first that isn't 0; the last one alone when all are.
std::string JoinUnits(const std::vector<Unit>& units, int sections, bool removeZeroValues) {
    std::size_t first = 0;
    while (first + 1 < units.size() && units[first].number == 0) ++first;
    std::string joined = units[first].text;
    for (std::size_t i = first + 1; i < units.size() && i < first + sections; ++i)
        if (units[i].number != 0 || !removeZeroValues) joined += " " + units[i].text;
    return joined;
}

} // namespace

Timer::Timer(const SaveData_Timer& saved)
    : m_timeLeft(saved.m_timeLeft), m_originalTime(saved.m_originalTime) {
    // The saved length stays in force; the range only matters at the next Reset, which draws a new
    // one.
    if (saved.m_timeRange) m_timeRange = RangeF(*saved.m_timeRange);
}

SaveData_Timer Timer::GetSaveDataObject() const {
    SaveData_Timer saved{m_timeLeft, m_originalTime};
    if (m_timeRange) saved.m_timeRange = m_timeRange->GetSaveDataObject();
    return saved;
}

// Checks only the bound that time moves towards, so time that AddTime put above the full length
// runs down normally instead of being cut.
void Timer::UpdateClamped(float deltaSeconds) {
    m_timeLeft -= deltaSeconds;
    if (deltaSeconds > 0 && m_timeLeft < 0) m_timeLeft = 0;
    if (deltaSeconds < 0 && m_timeLeft > m_originalTime) m_timeLeft = m_originalTime;
}

void Timer::Reset() {
    if (m_timeRange)
        Set(*m_timeRange);
    else
        m_timeLeft = m_originalTime;
}

// A timer with a range loses this length at its next Reset.
void Timer::SetOriginalTime(float seconds) {
    m_originalTime = seconds;
    m_timeLeft = std::min(m_timeLeft, seconds);
}

int Timer::GetMinutes(int hours, int minutes, float seconds) {
    return minutes + hours * 60 + int(std::floor(seconds / 60));
}

// The sign is dropped, so a timer that ran over by 5 seconds shows 5 seconds, and fractions of a
// second are cut.
std::string Timer::GetDisplayString(float seconds, bool leadingZeros, int sections, bool removeZeroValues) {
    if (sections < 1 || sections > 3) {
        GuiManager::ErrorMessage(
            "Timer.GetDisplayString() only handles 1-3 significant sections. You are asking for: " +
            std::to_string(sections));
        sections = 3;
    }
    // Rounded up to the smallest unit shown, and only then split.
    std::int64_t total = std::int64_t(std::fabs(double(seconds)));
    const auto roundUpTo = [&total](int unit) { total = (total + unit - 1) / unit * unit; };
    // Minutes must be rounded before hours, since they can carry: for one section 3541 seconds
    // become 3600 and show as 1 hour. With two sections 3661 become 3720, which is 1 hour and 2
    // minutes.
    if (sections == 1 && total >= 60) roundUpTo(60);
    if (sections < 3 && total >= 3600) roundUpTo(sections == 1 ? 3600 : 60);

    const auto text = [](std::int64_t number, bool pad, const char* unit) {
        return (pad && number < 10 ? "0" : "") + std::to_string(number) + Localization::Translate(unit);
    };
    const std::int64_t hours = total / 3600, minutes = total / 60 % 60, rest = total % 60;
    return JoinUnits({{hours, text(hours, false, "Script/Time_Abbreviation_Hours")},
                      {minutes, text(minutes, leadingZeros, "Script/Time_Abbreviation_Minutes")},
                      {rest, text(rest, leadingZeros, "Script/Time_Abbreviation_Seconds")}},
                     sections, removeZeroValues);
}

// Any count but 1 or 2 shows up to three units, without the error message of the other overload.
std::string Timer::GetDisplayString(engine::TimeSpan span, int sections) {
    if (span.Ticks() < 0) span = {};
    const auto unit = [](int number, const char* term) -> Unit {
        return {number, Localization::Translate(term, number)};
    };
    return JoinUnits({unit(span.Days(), "Script/Time_Day_Unit"), unit(span.Hours(), "Script/Time_Hour_Unit"),
                      unit(span.Minutes(), "Script/Time_Minute_Unit"),
                      unit(span.Seconds(), "Script/Time_Second_Unit")},
                     sections == 1 || sections == 2 ? sections : 3, false);
}

} // namespace game
