#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A length of time in steps of 100 nanoseconds.
class TimeSpan {
public:
    static constexpr std::int64_t k_ticksPerSecond = 10'000'000;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : m_ticks(ticks) {}
    static TimeSpan FromMilliseconds(long double count) { return FromSeconds(count / 1000); }
    static TimeSpan FromSeconds(long double count);
    static TimeSpan FromMinutes(long double count) { return FromSeconds(count * 60); }
    static TimeSpan FromHours(long double count) { return FromSeconds(count * 3600); }
    static TimeSpan FromDays(long double count) { return FromSeconds(count * 86400); }

    constexpr std::int64_t Ticks() const { return m_ticks; }
    double TotalMilliseconds() const { return TotalSeconds() * 1000; }
    double TotalSeconds() const { return static_cast<double>(m_ticks) / k_ticksPerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalDays() const { return TotalSeconds() / 86400; }

    // The parts of a written time, truncated: 26 hours are 1 day and 2 hours.
    int Days() const { return static_cast<int>(m_ticks / (k_ticksPerSecond * 86400)); }
    int Hours() const { return static_cast<int>(m_ticks / (k_ticksPerSecond * 3600) % 24); }
    int Minutes() const { return static_cast<int>(m_ticks / (k_ticksPerSecond * 60) % 60); }
    int Seconds() const { return static_cast<int>(m_ticks / k_ticksPerSecond % 60); }
    int Milliseconds() const { return static_cast<int>(m_ticks / (k_ticksPerSecond / 1000) % 1000); }

    // "02:00:00", "-1.05:00:00.5000000", and back.
    std::string ToText() const;
    static std::optional<TimeSpan> Parse(std::string_view text);

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator-() const { return TimeSpan(-m_ticks); }
    constexpr TimeSpan operator+(TimeSpan o) const { return TimeSpan(m_ticks + o.m_ticks); }
    constexpr TimeSpan operator-(TimeSpan o) const { return TimeSpan(m_ticks - o.m_ticks); }

private:
    std::int64_t m_ticks = 0;
};

enum class DateKind { Unspecified, Utc, Local };

// A date and clock time, counted in steps of 100 nanoseconds since the first day of year 1. The kind says on
// which clock it was read; comparing and subtracting ignore it.
class DateTime {
public:
    constexpr DateTime() = default; // the earliest one
    constexpr explicit DateTime(std::int64_t ticks, DateKind kind = DateKind::Unspecified)
        : m_ticks(ticks), m_kind(kind) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
             DateKind kind = DateKind::Unspecified);

    // UTC. What lies beyond all dates, such as an end that means "never", is the last or the first of them.
    static DateTime FromUnixSeconds(std::int64_t seconds);
    static DateTime FromUnixMilliseconds(std::int64_t milliseconds);
    static DateTime FromFileTime(std::int64_t fileTime); // local; file times are steps since 1601 in UTC

    std::int64_t Ticks() const { return m_ticks; }
    DateKind Kind() const { return m_kind; }
    DateTime WithKind(DateKind kind) const { return DateTime(m_ticks, kind); }

    // The written date and time taken as UTC, whatever the kind; rounded down.
    std::int64_t UnixSeconds() const;
    std::int64_t UnixMilliseconds() const;
    std::int64_t FileTime() const;

    DateTime ToUtc() const;   // an unspecified one counts as local
    DateTime ToLocal() const; // an unspecified one counts as UTC

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfYear() const;
    int DayOfWeek() const; // 0 is Sunday
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    TimeSpan TimeOfDay() const;
    DateTime Date() const { return *this - TimeOfDay(); }

    // Patterns of yyyy yy MMMM MMM MM M dddd ddd dd d HH H hh h mm m ss s f..fffffff tt zzz K; "u" stands for
    // "2024-01-31 10:00:00Z", "o" for ISO 8601 with all digits, "d" for the date alone, "" for date and time.
    std::string Format(std::string_view pattern = {}) const;
    std::string ToIsoText() const; // "2024-01-31T10:00:00Z", with a fraction where there is one
    // Reads ISO 8601 (a blank may stand for the T) and "month/day/year hours:minutes:seconds", the time
    // optional. A text with an offset gives UTC, one without an unspecified kind.
    static std::optional<DateTime> Parse(std::string_view text);

    constexpr std::strong_ordering operator<=>(const DateTime& o) const { return m_ticks <=> o.m_ticks; }
    constexpr bool operator==(const DateTime& o) const { return m_ticks == o.m_ticks; }
    constexpr DateTime operator+(TimeSpan span) const { return DateTime(m_ticks + span.Ticks(), m_kind); }
    constexpr DateTime operator-(TimeSpan span) const { return DateTime(m_ticks - span.Ticks(), m_kind); }
    constexpr TimeSpan operator-(const DateTime& o) const { return TimeSpan(m_ticks - o.m_ticks); }

private:
    std::int64_t m_ticks = 0;
    DateKind m_kind = DateKind::Unspecified;
};

// For places in texts: "{0:yyyy-MM-dd}".
std::string FormatValue(const DateTime& value, std::string_view format);
std::string FormatValue(const TimeSpan& value, std::string_view format);

} // namespace engine
