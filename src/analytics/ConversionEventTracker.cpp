/*
 * Keeps two running totals in the preferences, levels started and money paid, and reports the
 * threshold that each has reached. Both entry points add to their total, save it and pass it to
 * TellReached, which picks the step and sends its name if an attribution service is registered. A
 * threshold is reported again on each call until the next one is reached.
 */
#include "analytics/ConversionEventTracker.h"

#include "analytics/IOMBVAttributionService.h"
#include "engine/store/Preferences.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/ServiceLocator.h"

#include <algorithm>
#include <iterator>
#include <span>

namespace game {

static constexpr char k_playedLevelCountKey[] = "__conv_played_level_count_key";
static constexpr char k_revenueKey[] = "__conv_revenue_key";
// Both tables must rise, since the search stops at the first step above the total. Their first
// steps, 1 and 0, are the least totals that can be told.
static constexpr int k_levelSteps[]{1, 6, 11, 21};
static constexpr int k_revenueSteps[]{0,    5,    10,   15,   20,   25,   30,   35,   40,   45,   50,   60,
                                      70,   80,   90,   100,  110,  120,  130,  140,  150,  175,  200,  225,
                                      250,  275,  300,  325,  350,  375,  400,  425,  450,  475,  500,  600,
                                      650,  700,  750,  800,  850,  900,  950,  1000, 1100, 1200, 1300, 1400,
                                      1500, 1600, 1700, 1800, 1900, 2000, 2250, 2500, 2750, 3000, 3250};

// The highest one that was reached, each time.
static void TellReached(const char* name, std::span<const int> steps, float total) {
    // The step before the first one above is the one reached: 47 lies below 50, so 45 is told.
    // Beyond the last step the search gives the end, and the last step is told.
    const auto above = std::ranges::find_if(steps, [&](int step) { return float(step) > total; });
    // A total below the first step has no step before it, so this must return before std::prev.
    if (above == steps.begin())
        return ErrorReporting::RecordException("MissingConversionEventException",
                                               "Failed to find suitable conversion event", {});
    ServiceLocator& services = ServiceLocator::Instance();
    if (services.HasService<IOMBVAttributionService>())
        services.GetService<IOMBVAttributionService>().SendAttributionEvent(
            name + std::to_string(*std::prev(above)));
}

void ConversionEventTracker::OnLevelStart() {
    const int count = engine::Preferences::GetInt(k_playedLevelCountKey) + 1;
    engine::Preferences::SetInt(k_playedLevelCountKey, count);
    engine::Preferences::Save();
    TellReached("levels_start_", k_levelSteps, float(count));
}

void ConversionEventTracker::OnRevenue(float amount) {
    const float total = engine::Preferences::GetFloat(k_revenueKey) + amount;
    engine::Preferences::SetFloat(k_revenueKey, total);
    engine::Preferences::Save();
    TellReached("revenue_threshold_", k_revenueSteps, total);
}

} // namespace game
