#pragma once

namespace game {

// What the player did in the level that is being played.
struct LevelStats {
    int movesCount = 0;
    int mergeCount = 0;
    int comboCount = 0; // merges of chain reactions
};

class LevelUtils {
public:
    static inline LevelStats levelStats;
};

} // namespace game
