/*
 * Feeds made-up frame times to the simulator and checks how much work it wastes to hold a low
 * rate.
 */
#include "features/debug/LowFramerateSimulator.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(LowFramerate, WastesMoreUntilTheRateIsMet) {
    LowFramerateSimulator slow;
    slow.Update(1 / 60.f);
    EXPECT_EQ(slow.WasterLoops(), 0);
    slow.targetFPS = 20;
    // Above 20 frames a second 10,000 loops are added per update, 20.3 is close enough to leave
    // them, and below it they shrink again, down to zero.
    for (const auto& [rate, loops] :
         {std::pair(60.f, 10'000), {40.f, 20'000}, {20.3f, 20'000}, {10.f, 10'000}, {10.f, 0}, {10.f, 0}}) {
        slow.Update(1 / rate);
        EXPECT_EQ(slow.WasterLoops(), loops) << rate;
    }
}

} // namespace
} // namespace game
