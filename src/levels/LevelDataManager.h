#pragma once

#include "save/records/SaveData_HomeStats.h"

namespace game {

// What the player achieved in all levels together.
class LevelDataManager {
public:
    static int TotalStarsEarned();

    // The camp as it was saved last: what is known of it elsewhere.
    static inline SaveData_HomeStats HomeStats;
};

} // namespace game
