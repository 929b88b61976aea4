#pragma once

namespace game {

// Alarm clocks, which the player buys, shorten the sleep of all dragons for good.
class VGAlarmClockManager {
public:
    static inline int TotalSleepReduction = 0; // percent
};

} // namespace game
