#include "engine/base/DateTime.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <fmt/format.h>

namespace engine {
namespace {

constexpr std::int64_t k_ticksPerSecond = TimeSpan::k_ticksPerSecond;
constexpr std::int64_t k_ticksPerDay = k_ticksPerSecond * 86400;
constexpr std::int64_t k_unixEpochDays = 719162; // from the first day of year 1
constexpr std::int64_t k_unixEpoch = k_unixEpochDays * k_ticksPerDay;
constexpr std::int64_t k_fileTimeEpoch = 584388 * k_ticksPerDay;

constexpr const char* k_months[] = {"January", "February", "March",     "April",   "May",      "June",
                                    "July",    "August",   "September", "October", "November", "December"};
constexpr const char* k_weekDays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                      "Thursday", "Friday", "Saturday"};

std::int64_t DivideDown(std::int64_t value, std::int64_t by) {
    return value / by - (value % by < 0);
}

std::chrono::sys_days DaysOf(const DateTime& date) {
    return std::chrono::sys_days(
        std::chrono::days(DivideDown(date.Ticks(), k_ticksPerDay) - k_unixEpochDays));
}

std::chrono::year_month_day CalendarDate(const DateTime& date) {
    return DaysOf(date);
}

std::string OffsetText(const DateTime& date) {
    const TimeSpan offset = date.Kind() == DateKind::Utc ? TimeSpan() : Clock::LocalOffset(date.ToUtc());
    return fmt::format("{}{:02}:{:02}", offset < TimeSpan() ? '-' : '+',
                       std::abs(offset.Days() * 24 + offset.Hours()), std::abs(offset.Minutes()));
}

// Takes parts off the front of a text that holds a date.
struct Reader {
    std::string_view rest;

    bool Take(char c) {
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }
    std::optional<int> TakeNumber(std::size_t mostDigits) {
        std::size_t size = 0;
        while (size < std::min(mostDigits, rest.size()) && rest[size] >= '0' && rest[size] <= '9') ++size;
        const auto number = ParseNumber<std::int32_t>(rest.substr(0, size));
        rest.remove_prefix(size);
        return number;
    }
    // The digits after a point, in ticks; those past the seventh are dropped.
    int TakeFraction() {
        int ticks = 0;
        for (int unit = k_ticksPerSecond / 10;
             !rest.empty() && std::isdigit(static_cast<unsigned char>(rest[0])); unit /= 10) {
            ticks += (rest[0] - '0') * unit;
            rest.remove_prefix(1);
        }
        return ticks;
    }
    std::optional<TimeSpan> TakeClockTime() {
        const auto hour = TakeNumber(2);
        if (!hour || *hour > 23 || !Take(':')) return std::nullopt;
        const auto minute = TakeNumber(2);
        if (!minute || *minute > 59) return std::nullopt;
        const auto second = Take(':') ? TakeNumber(2) : 0;
        if (!second || *second > 59) return std::nullopt;
        const int fraction = Take('.') ? TakeFraction() : 0;
        return TimeSpan::FromSeconds(*hour * 3600 + *minute * 60 + *second) + TimeSpan(fraction);
    }
};

} // namespace

TimeSpan TimeSpan::FromSeconds(long double count) {
    return TimeSpan(std::llround(count * k_ticksPerSecond));
}

std::string TimeSpan::ToText() const {
    std::string text = m_ticks < 0 ? "-" : "";
    if (Days() != 0) text += fmt::format("{}.", std::abs(Days()));
    text += fmt::format("{:02}:{:02}:{:02}", std::abs(Hours()), std::abs(Minutes()), std::abs(Seconds()));
    if (m_ticks % k_ticksPerSecond != 0) text += fmt::format(".{:07}", std::abs(m_ticks % k_ticksPerSecond));
    return text;
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
    Reader reader{Trim(text)};
    const bool negative = reader.Take('-');
    std::int64_t days = 0;
    if (const std::size_t point = reader.rest.find('.'); point < reader.rest.find(':')) {
        const auto given = reader.TakeNumber(8);
        if (!given || (!reader.Take('.') && !reader.rest.empty())) return std::nullopt;
        days = *given;
    }
    const auto time = reader.TakeClockTime();
    if (!time || !reader.rest.empty()) return std::nullopt;
    const TimeSpan span = TimeSpan(days * k_ticksPerDay) + *time;
    return negative ? -span : span;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateKind kind)
    : m_kind(kind) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                           std::chrono::day(day)};
    if (!date.ok() || year < 1 || year > 9999 || hour < 0 || hour > 23 || minute < 0 || minute > 59 ||
        second < 0 || second > 59)
        throw OutOfRange("Year, month, day or time describe no date.");
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + k_unixEpochDays;
    m_ticks = days * k_ticksPerDay + (hour * 3600 + minute * 60 + second) * k_ticksPerSecond;
}

static DateTime FromUnix(std::int64_t count, std::int64_t ticksOfEach) {
    constexpr std::int64_t k_end = 3652059 * k_ticksPerDay; // of year 9999
    const std::int64_t first = -k_unixEpoch / ticksOfEach, last = (k_end - k_unixEpoch) / ticksOfEach - 1;
    return DateTime(k_unixEpoch + std::clamp(count, first, last) * ticksOfEach, DateKind::Utc);
}
DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
    return FromUnix(seconds, k_ticksPerSecond);
}
DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
    return FromUnix(milliseconds, k_ticksPerSecond / 1000);
}

DateTime DateTime::FromFileTime(std::int64_t fileTime) {
    return DateTime(k_fileTimeEpoch + fileTime, DateKind::Utc).ToLocal();
}

std::int64_t DateTime::UnixSeconds() const {
    return DivideDown(m_ticks - k_unixEpoch, k_ticksPerSecond);
}
std::int64_t DateTime::UnixMilliseconds() const {
    return DivideDown(m_ticks - k_unixEpoch, k_ticksPerSecond / 1000);
}
std::int64_t DateTime::FileTime() const {
    return ToUtc().m_ticks - k_fileTimeEpoch;
}

DateTime DateTime::ToUtc() const {
    if (m_kind == DateKind::Utc) return *this;
    // The offset depends on the moment in UTC, which is what we look for: a first guess finds the right side
    // of a change between summer and winter time.
    const TimeSpan guess = Clock::LocalOffset(WithKind(DateKind::Utc));
    return (*this - Clock::LocalOffset((*this - guess).WithKind(DateKind::Utc))).WithKind(DateKind::Utc);
}

DateTime DateTime::ToLocal() const {
    if (m_kind == DateKind::Local) return *this;
    return (*this + Clock::LocalOffset(WithKind(DateKind::Utc))).WithKind(DateKind::Local);
}

int DateTime::Year() const {
    return int(CalendarDate(*this).year());
}
int DateTime::Month() const {
    return int(unsigned(CalendarDate(*this).month()));
}
int DateTime::Day() const {
    return int(unsigned(CalendarDate(*this).day()));
}
int DateTime::DayOfYear() const {
    return (Date() - DateTime(Year(), 1, 1)).Days() + 1;
}
int DateTime::DayOfWeek() const {
    return static_cast<int>(std::chrono::weekday(DaysOf(*this)).c_encoding());
}
TimeSpan DateTime::TimeOfDay() const {
    return TimeSpan(m_ticks - DivideDown(m_ticks, k_ticksPerDay) * k_ticksPerDay);
}

std::string DateTime::Format(std::string_view pattern) const {
    if (pattern.empty()) pattern = "MM/dd/yyyy HH:mm:ss";
    if (pattern == "d") pattern = "MM/dd/yyyy";
    if (pattern == "u") pattern = "yyyy-MM-dd HH:mm:ssZ";
    if (pattern == "o") pattern = "yyyy-MM-ddTHH:mm:ss.fffffffK";

    std::string text;
    const auto number = [&](int value, std::size_t digits) { text += fmt::format("{:0{}}", value, digits); };
    const auto name = [&](std::string_view whole, std::size_t letters) { // three are "Jan", four all of it
        text += letters == 3 ? whole.substr(0, 3) : whole;
    };
    while (!pattern.empty()) {
        const char c = pattern[0];
        const std::size_t count = std::min(pattern.find_first_not_of(c), pattern.size());
        pattern.remove_prefix(count);
        switch (c) {
        case 'y':
            number(count > 2 ? Year() : Year() % 100, count);
            break;
        case 'M':
            if (count > 2)
                name(k_months[Month() - 1], count);
            else
                number(Month(), count);
            break;
        case 'd':
            if (count > 2)
                name(k_weekDays[DayOfWeek()], count);
            else
                number(Day(), count);
            break;
        case 'H':
            number(Hour(), count);
            break;
        case 'h':
            number((Hour() + 11) % 12 + 1, count);
            break;
        case 'm':
            number(Minute(), count);
            break;
        case 's':
            number(Second(), count);
            break;
        case 't':
            text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, count);
            break;
        case 'f':
            text += fmt::format("{:07}", m_ticks % k_ticksPerSecond).substr(0, count);
            break;
        case 'z':
            text += OffsetText(*this);
            break;
        case 'K':
            if (m_kind != DateKind::Unspecified) text += m_kind == DateKind::Utc ? "Z" : OffsetText(*this);
            break;
        default:
            text.append(count, c);
        }
    }
    return text;
}

std::string DateTime::ToIsoText() const {
    std::string text = Format("yyyy-MM-ddTHH:mm:ss");
    if (m_ticks % k_ticksPerSecond != 0) {
        text += Format(".fffffff");
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text + Format("K");
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    Reader reader{Trim(text)};
    std::optional<int> year, month, day;
    const auto first = reader.TakeNumber(4);
    if (reader.Take('-')) {
        year = first;
        month = reader.TakeNumber(2);
        if (reader.Take('-')) day = reader.TakeNumber(2);
    } else if (reader.Take('/')) {
        month = first;
        day = reader.TakeNumber(2);
        if (reader.Take('/')) year = reader.TakeNumber(4);
    }
    if (!year || !month || !day) return std::nullopt;

    try {
        DateTime date(*year, *month, *day);
        if (reader.rest.empty()) return date;
        if (!reader.Take('T') && !reader.Take(' ')) return std::nullopt;
        const auto time = reader.TakeClockTime();
        if (!time) return std::nullopt;
        date = date + *time;
        if (reader.rest.empty()) return date;

        if (reader.Take('Z'))
            return reader.rest.empty() ? std::optional(date.WithKind(DateKind::Utc)) : std::nullopt;
        const bool behind = reader.Take('-');
        if (!behind && !reader.Take('+')) return std::nullopt;
        const auto hours = reader.TakeNumber(2);
        reader.Take(':');
        const auto minutes = reader.rest.empty() ? 0 : reader.TakeNumber(2);
        if (!hours || !minutes || !reader.rest.empty()) return std::nullopt;
        const TimeSpan offset = TimeSpan::FromMinutes(*hours * 60 + *minutes);
        return (behind ? date + offset : date - offset).WithKind(DateKind::Utc);
    } catch (const OutOfRange&) {
        return std::nullopt;
    }
}

std::string FormatValue(const DateTime& value, std::string_view format) {
    return value.Format(format);
}
std::string FormatValue(const TimeSpan& value, std::string_view) {
    return value.ToText();
}

} // namespace engine
