/*
 * Counts watched videos of two kinds, each within a span of minutes that begins with its first
 * video. Reading gives 0 once the span is over, though the saved count stays. The next increment
 * builds on that 0, so it starts a new span and overwrites the old count, then saves the settings.
 */
#include "features/ads/VGPlayer.h"

#include "config/HalcyraAppConfig.h"
#include "data/time/TimeStamp.h"
#include "engine/base/IsRecent.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_Settings.h"

namespace game {

// Saved times are steps of 100 nanoseconds since 1601; those of older versions are Unix seconds.
static constexpr std::int64_t k_stepsPerSecond = 10'000'000, k_secondsSince1601 = 11'644'473'600;
static std::int64_t WatchedAt(std::int64_t saved) {
    // Tells the two formats apart by size, as Unix seconds stay far below this limit and
    // present-day steps far above it. For example, 116,444,736,010,000,000 steps are
    // 11,644,473,601 seconds since 1601, which gives Unix second 1.
    constexpr std::int64_t k_leastSteps = 100'000'000'000'000;
    return saved < k_leastSteps ? saved : saved / k_stepsPerSecond - k_secondsSince1601;
}

static int CountLately(int count, std::int64_t since, int minutes) {
    // Widened before the multiplication, so a large number of minutes can't overflow an int.
    const std::int64_t span = std::int64_t(minutes) * 60;
    return engine::IsRecent(WatchedAt(since), span, TimeStamp::GetUnixEpochSeconds()) ? count : 0;
}
static void CountVideo(int& count, std::int64_t& since, int lately) {
    // Only the first video of a span sets its start; later ones don't extend it. With a saved
    // count of 3 whose span is over, lately is 0, so the start moves to now and the count becomes
    // 1.
    if (lately == 0) since = (TimeStamp::GetUnixEpochSeconds() + k_secondsSince1601) * k_stepsPerSecond;
    count = lately + 1;
    VGSaveLoad::SaveSettings();
}

int VGPlayer::RvChaliceWatchCount() {
    const SaveData_Settings& saved = SaveData_Settings::Applied();
    return CountLately(saved.rvChaliceWatchCount, saved.rvChaliceWatchTime,
                       HalcyraAppConfig::Settings.RewardedVideos.ChaliceCooldown);
}
void VGPlayer::IncrementRvChaliceCount() {
    SaveData_Settings& saved = SaveData_Settings::Applied();
    // The count is worked out before CountVideo changes the saved fields it is read from.
    CountVideo(saved.rvChaliceWatchCount, saved.rvChaliceWatchTime, RvChaliceWatchCount());
}

int VGPlayer::RvDragonSleepWatchCount() {
    const SaveData_Settings& saved = SaveData_Settings::Applied();
    return CountLately(saved.rvDragonSleepWatchCount, saved.rvDragonSleepWatchTime,
                       HalcyraAppConfig::Settings.RewardedVideos.DragonSleepCooldown);
}
void VGPlayer::IncrementRvDragonSleepCount() {
    SaveData_Settings& saved = SaveData_Settings::Applied();
    CountVideo(saved.rvDragonSleepWatchCount, saved.rvDragonSleepWatchTime, RvDragonSleepWatchCount());
}

} // namespace game
