#include "data/time/RepeatingTimer.h"
#include "data/time/TimeFormatUtils.h"
#include "data/time/TimeStamp.h"
#include "data/time/Timer.h"
#include "data/time/VGDate.h"
#include "engine/base/Clock.h"
#include "tests/GameTest.h"

using engine::TimeSpan;
using engine::Clock::Advance;

namespace game {
namespace {

struct TimeTest : GameTest {};

TEST_F(TimeTest, AppointmentsStayOnTheirGrid) {
    engine::Clock::Set(engine::DateTime::FromUnixSeconds(1130));
    TimeStamp stamp(SaveData_TimeStamp{1000});
    EXPECT_EQ(stamp.Appointment_GetElapsedCycles(60, true), 3);
    EXPECT_EQ(stamp.UnixSeconds(), 1180);
    EXPECT_EQ(stamp.Appointment_GetElapsedCycles(60, true), 0);
    Advance(TimeSpan::FromSeconds(50));
    EXPECT_EQ(stamp.Appointment_GetElapsedCycles(60, true), 1); // due exactly now
    EXPECT_EQ(stamp.UnixSeconds(), 1240);
}

TEST_F(TimeTest, TimersDrawNewLengthsFromTheirRange) {
    Timer timer(5.f);
    timer.UpdateClamped(2);
    timer.UpdateClamped(-5);
    EXPECT_EQ(timer.TimeLeft(), 5);
    timer.SetOriginalTime(2);
    EXPECT_EQ(timer.TimeLeft(), 2);
    timer.Update(2.5f);
    EXPECT_TRUE(timer.Done());

    Timer ranged(10.f, 20.f);
    const float first = ranged.OriginalTime();
    const Timer restored(ranged.GetSaveDataObject());
    ranged.Reset();
    EXPECT_NE(ranged.OriginalTime(), first);
    EXPECT_EQ(restored.OriginalTime(), first);
}

TEST_F(TimeTest, Countdowns) {
    const struct {
        float seconds;
        int sections;
        bool leadingZeros, removeZeros;
        const char* text;
    } cases[] = {
        {59, 1, false, false, "59s"},         {60, 3, false, false, "1m 0s"},   {60, 3, false, true, "1m"},
        {3725, 3, true, false, "1h 02m 05s"}, {3725, 2, true, false, "1h 03m"}, {3600, 1, false, false, "1h"},
        {7199, 2, false, false, "2h 0m"},     {3599, 1, false, false, "1h"},    {3601, 1, false, false, "2h"},
        {-90, 3, false, false, "1m 30s"},     {3605, 3, false, true, "1h 5s"},  {61, 1, false, false, "2m"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Timer::GetDisplayString(c.seconds, c.leadingZeros, c.sections, c.removeZeros), c.text)
            << c.seconds;
    EXPECT_EQ(Timer::GetDisplayString(TimeSpan::FromHours(26.5), 2), "1d 2h");
    EXPECT_EQ(Timer::GetDisplayString(-TimeSpan::FromHours(1), 2), "0s");
}

TEST_F(TimeTest, SpansForDialogs) {
    const std::pair<double, const char*> elapsed[] = {{59, "just now"},
                                                      {119, "1 minute ago"},
                                                      {7200, "2 hours ago"},
                                                      {90000, "1 day ago"},
                                                      {255600, "2 days ago"}};
    for (const auto& [seconds, text] : elapsed)
        EXPECT_EQ(TimeFormatUtils::AsElapsed(TimeSpan::FromSeconds(seconds)), text);
    EXPECT_EQ(TimeFormatUtils::AsTimeRemaining(TimeSpan::FromHours(30)), "30h 0m");
    EXPECT_EQ(TimeFormatUtils::AsTimeRemaining(TimeSpan::FromSeconds(59.9)), "59s");
    EXPECT_EQ(TimeFormatUtils::AsTimeRemaining(TimeSpan::FromSeconds(-5)), "0s");
    EXPECT_EQ(TimeFormatUtils::Get2DigitsTimeFromSeconds(90061), "1d 1h");
}

TEST_F(TimeTest, TheSynchronisedClockReadsLocalTimeAndStandsStillWithinAFrame) {
    engine::Clock::SetLocalOffset(TimeSpan::FromHours(2));
    Frames();
    const std::int64_t now = VGDate::CurrentUnixTimeInS_Synced();
    EXPECT_EQ(now, engine::Clock::UnixSeconds() + 7200);
    Advance(TimeSpan::FromSeconds(5));
    EXPECT_EQ(VGDate::CurrentUnixTimeInS_Synced(), now);
    Frames();
    EXPECT_EQ(VGDate::CurrentUnixTimeInS_Synced(), now + 5);
}

TEST_F(TimeTest, RepeatingTimersActOncePerCycle) {
    for (const bool carryOver : {true, false}) {
        int calls = 0;
        auto timer = RepeatingTimer<int>::CreateWithDelay(60, 60, carryOver, 7, [&](int, float) { ++calls; });
        for (int second = 0; second < 61; ++second) timer.Update(1);
        EXPECT_EQ(calls, 1);
        for (int second = 0; second < 59; ++second) timer.Update(1);
        EXPECT_EQ(calls, 1);
        timer.Update(2);
        EXPECT_EQ(calls, 2);
    }
}

TEST_F(TimeTest, ARepeatingTimerMayBeEndedByItsAction) {
    using PurchaseTimer = RepeatingTimer<std::string>;
    std::optional<PurchaseTimer> timer;
    std::string ended;
    timer =
        PurchaseTimer::Create(60, true, "a product with a long name", [&](const std::string& product, float) {
            timer.reset();
            ended = product;
        });
    timer->Update(1);
    EXPECT_EQ(ended, "a product with a long name");
}

} // namespace
} // namespace game
