/*
 * Checks how watched videos are counted within a day that starts with the first one. A day is 24
 * hours from that video, not a calendar day. The test moves the game's clock step by step, so each
 * check depends on the advances before it.
 */
#include "features/ads/VGPlayer.h"
#include "engine/base/Clock.h"
#include "save/records/SaveData_Settings.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using VGPlayerTest = GameTest;

TEST_F(VGPlayerTest, VideosCountFromTheFirstOneOfADay) {
    using engine::TimeSpan;
    SaveData_Settings& saved = SaveData_Settings::Applied();
    saved.rvDragonSleepWatchCount = 2;
    saved.rvDragonSleepWatchTime = engine::Clock::UnixSeconds() - 600; // as an older version saved it
    EXPECT_EQ(VGPlayer::RvDragonSleepWatchCount(), 2);
    engine::Clock::Set(engine::Clock::UtcNow());
    // The saved time is already 10 minutes old, and 10 + 1430 = 1440 minutes is exactly one day,
    // so the count has expired.
    engine::Clock::Advance(TimeSpan::FromMinutes(1430));
    EXPECT_EQ(VGPlayer::RvDragonSleepWatchCount(), 0);

    VGPlayer::IncrementRvDragonSleepCount();
    // File time has 10,000,000 ticks a second; dividing and multiplying cuts the saved time to
    // whole seconds.
    EXPECT_EQ(saved.rvDragonSleepWatchTime, engine::Clock::UtcNow().FileTime() / 10'000'000 * 10'000'000);
    engine::Clock::Advance(TimeSpan::FromMinutes(1439));
    VGPlayer::IncrementRvDragonSleepCount(); // doesn't begin a new day
    EXPECT_EQ(VGPlayer::RvDragonSleepWatchCount(), 2);
    // 1439 + 1 minutes after the first video, though only one minute after the second.
    engine::Clock::Advance(TimeSpan::FromMinutes(1));
    EXPECT_EQ(VGPlayer::RvDragonSleepWatchCount(), 0);

    VGPlayer::IncrementRvDragonSleepCount();
    // The saved time now lies in the future, which must not keep the old count alive.
    engine::Clock::Advance(TimeSpan::FromMinutes(-100'000)); // the clock was far ahead
    EXPECT_EQ(VGPlayer::RvDragonSleepWatchCount(), 0);
}

} // namespace
} // namespace game
