/*
 * Counts the bunnies, all visible ones or those of one object, and measures the time since the
 * record's timestamp.
 */
#include "save/records/features/SaveData_DustBunnies.h"

#include "data/time/TimeStamp.h"

#include <algorithm>

namespace game {

int SaveData_DustBunnies::GetVisibleBunniesCount() const {
    return std::ranges::count(o_bunniesData, false, &SaveData_DustBunnyItem::isHidden);
}

int SaveData_DustBunnies::GetBunniesCountForGUID(std::uint64_t guid, bool visibleOnly) const {
    return std::ranges::count_if(o_bunniesData, [&](const SaveData_DustBunnyItem& bunny) {
        // If an object has 3 bunnies and 1 is hidden, visibleOnly gives 2, otherwise 3.
        return bunny.objectId == guid && !(visibleOnly && bunny.isHidden);
    });
}

std::int64_t SaveData_DustBunnies::GetDustBunniesElapsedTime() const {
    // The cast keeps the difference signed: at 100 with a timestamp of 160, the result is -60.
    return TimeStamp::GetUnixEpochSeconds() - static_cast<std::int64_t>(m_timestamp);
}

} // namespace game
