#pragma once

namespace game {

// Gems for every day of a month, bought at once.
class DailyPass {
public:
    static bool HasGemsToCollectToday();
};

} // namespace game
