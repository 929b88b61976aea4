/*
 * Finds a day of the streak by its id. The pointer leads into DayStates, so adding or removing
 * days can invalidate it.
 */
#include "save/records/features/SaveData_DailyStreak.h"

#include <algorithm>

namespace game {

SaveData_DailyStreak_Day* SaveData_DailyStreak::GetDayState(const std::string& dayId) {
    const auto found = std::ranges::find(DayStates, dayId, &SaveData_DailyStreak_Day::DayID);
    return found == DayStates.end() ? nullptr : &*found;
}

} // namespace game
