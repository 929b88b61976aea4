/*
 * Counts a displayed number towards its target, one step per call.
 */
#include "ui/HUD_UpdatePoints.h"

#include "engine/base/NumberText.h"
#include "engine/ui/Label.h"

namespace game {

bool HUD_UpdatePoints::UpdateUINumberIncrementally(engine::Label& label, int& shown, int target,
                                                   bool fewerStepsForDecreases) {
    if (shown == target) return false;
    // In 64 bits, as the difference of two ints can overflow an int.
    const std::int64_t gap = std::int64_t(target) - shown;
    const std::int64_t steps = gap < 0 && fewerStepsForDecreases ? 2 : 25;
    // At least 1, so that small gaps close: with 25 steps a gap of 100 gives 4, one of 10 gives 1.
    const std::int64_t step = std::max<std::int64_t>(std::abs(gap) / steps, 1);
    shown += int(gap < 0 ? -step : step);
    label.SetText(engine::FormatNumber(shown, "n0"));
    return true;
}

} // namespace game
