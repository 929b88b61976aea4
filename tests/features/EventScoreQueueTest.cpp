#include "features/events/competition/EventScoreQueue.h"

#include <gtest/gtest.h>

namespace game {
namespace {

struct EventScoreQueueTest : testing::Test {
    void Add(int failures) {
        queue.Add({.eventId = "this one",
                   .tell =
                       [this, failures](const std::function<void(bool)>& answer) {
                           times.push_back(now);
                           answer(int(times.size()) > failures);
                       },
                   .done = [this](bool isHeard) { ends.push_back(isHeard); }});
    }
    void Wait(double seconds, const char* liveEvent = "this one") {
        constexpr double k_frame = 0.0005;
        for (const double end = now + seconds; now < end; now += k_frame) queue.Update(now, liveEvent);
    }

    EventScoreQueue queue;
    double now = 0;
    std::vector<double> times;
    std::vector<bool> ends;
};

TEST_F(EventScoreQueueTest, TellsAgainUntilItWasHeard) {
    Add(5);
    Wait(9);
    EXPECT_EQ(queue.State(), EventScoreQueue::TimeoutState::TimedOut);
    EXPECT_TRUE(ends.empty());
    Wait(1);
    ASSERT_EQ(times.size(), 6u);
    const double waits[] = {0.78539, 1.57078, 2.35617, 1.57079, 3.14159};
    for (std::size_t i = 0; i < 5; ++i) EXPECT_NEAR(times[i + 1] - times[i], waits[i], 0.001);
    EXPECT_EQ(ends, std::vector{true});
    EXPECT_EQ(queue.State(), EventScoreQueue::TimeoutState::Idle);
}

TEST_F(EventScoreQueueTest, GivesUpWhenTheEventIsOver) {
    Add(100);
    Add(100);
    Wait(0.1, "the next one");
    EXPECT_EQ(times.size(), 2u);
    EXPECT_EQ(ends, (std::vector{false, false}));
}

} // namespace
} // namespace game
