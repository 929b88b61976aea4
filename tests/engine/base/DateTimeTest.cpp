#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"
#include "engine/base/TextFormat.h"

#include <gtest/gtest.h>
#include <limits>

namespace engine {
namespace {

const DateTime k_moment = DateTime(2024, 2, 29, 15, 4, 5, DateKind::Utc) + TimeSpan(1234500);

TEST(DateTime, CountsFromItsThreeEpochs) {
    EXPECT_EQ(DateTime(1970, 1, 1).Ticks(), 621355968000000000);
    EXPECT_EQ(k_moment.UnixSeconds(), 1709219045);
    EXPECT_EQ(DateTime::FromUnixSeconds(1709219045), DateTime(2024, 2, 29, 15, 4, 5));
    EXPECT_EQ(DateTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()),
              DateTime(9999, 12, 31, 23, 59, 59));
    EXPECT_EQ(DateTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::min()), DateTime());
    EXPECT_EQ((DateTime(1970, 1, 1) - TimeSpan::FromSeconds(0.5)).UnixSeconds(), -1);
    EXPECT_EQ(DateTime(1601, 1, 2, 0, 0, 0, DateKind::Utc).FileTime(), 864000000000);
    EXPECT_EQ(DateTime::FromFileTime(k_moment.FileTime()).ToUtc(), k_moment);
    EXPECT_EQ(k_moment.DayOfYear(), 60);
    EXPECT_EQ(k_moment.DayOfWeek(), 4);
}

TEST(DateTime, FollowsPatterns) {
    Clock::SetLocalOffset(TimeSpan::FromMinutes(-330));
    struct Case {
        const char *pattern, *expected;
    } cases[] = {
        {"yyyy-MM-dd HH:mm:ss", "2024-02-29 15:04:05"},
        {"yyyy-MM-dd HH:mm:sszzz", "2024-02-29 15:04:05+00:00"},
        {"yyMMdd_HHmmss", "240229_150405"},
        {"yy/MM/dd", "24/02/29"},
        {"HH:mm:ss.ffff", "15:04:05.1234"},
        {"d MMM yyyy, h:mm tt", "29 Feb 2024, 3:04 PM"},
        {"u", "2024-02-29 15:04:05Z"},
        {"o", "2024-02-29T15:04:05.1234500Z"},
        {"", "02/29/2024 15:04:05"},
    };
    for (const auto& c : cases) EXPECT_EQ(k_moment.Format(c.pattern), c.expected);
    EXPECT_EQ(FormatText("{0:H:mm}", k_moment.ToLocal()), "9:34");
    EXPECT_EQ(k_moment.ToLocal().ToIsoText(), "2024-02-29T09:34:05.12345-05:30");
}

TEST(DateTime, ReadsDateTexts) {
    const DateTime second(2024, 2, 29, 15, 4, 5);
    struct Case {
        const char* text;
        std::optional<DateTime> expected;
    } cases[] = {
        {"2024-02-29T15:04:05.12345Z", k_moment},
        {"2024-02-29T17:34:05+02:30", second},
        {"2024-02-29 15:04:05", second},
        {"2024-02-29", second.Date()},
        {"2/29/2024 15:04:05", second},
        {"2023-02-29", std::nullopt},
        {"2024-02-29T25:00:00Z", std::nullopt},
        {"2024-02-29T15:04:05Zebra", std::nullopt},
        {"soon", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& c : cases) EXPECT_EQ(DateTime::Parse(c.text), c.expected) << c.text;
}

TEST(TimeSpan, IsWrittenAndReadInParts) {
    const TimeSpan span = TimeSpan::FromHours(26) + TimeSpan::FromSeconds(3.5);
    EXPECT_EQ(span.ToText(), "1.02:00:03.5000000");
    EXPECT_EQ((-TimeSpan::FromHours(5)).ToText(), "-05:00:00");
    EXPECT_EQ(TimeSpan::Parse(span.ToText()), span);
    EXPECT_EQ(TimeSpan::Parse("-05:00:00"), TimeSpan::FromHours(-5));
    EXPECT_EQ(TimeSpan::Parse("5"), std::nullopt);
}

TEST(IsRecent, CountsEitherWayAndMayMeanForEver) {
    const std::int64_t now = 1709219045, forEver = std::numeric_limits<std::int64_t>::max();
    const auto isRecent = [&](std::int64_t noted, std::int64_t span) { return IsRecent(noted, span, now); };
    EXPECT_TRUE(isRecent(now - 9, 10) && isRecent(now + 9, 10));
    EXPECT_FALSE(isRecent(now - 10, 10) || isRecent(now + 10, 10) || isRecent(now, 0));
    EXPECT_TRUE(isRecent(now - 9, forEver) && isRecent(now + 9, forEver));
}

TEST(Clock, StandsStillWhenSet) {
    Clock::Set(k_moment);
    Clock::SetLocalOffset(TimeSpan::FromHours(2));
    Clock::Advance(TimeSpan::FromSeconds(55));
    EXPECT_EQ(Clock::LocalNow().Format("HH:mm:ss"), "17:05:00");
    EXPECT_EQ(Clock::LocalNow().ToUtc(), Clock::UtcNow());
    Clock::Reset();
    EXPECT_GT(Clock::UtcNow(), k_moment);
}

} // namespace
} // namespace engine
