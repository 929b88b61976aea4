#pragma once

namespace game {

// What the player did in the level that is being played.
struct LevelStats {
    int movesCount = 0;
    int mergeCount = 0;
    int comboCount = 0; // merges of chain reactions
    // How often the wallet got some of it, whatever the amounts.
    int coinsEarned = 0, stonesEarned = 0, gemsEarned = 0, dustEarned = 0, lifeEarned = 0;
};

class LevelUtils {
public:
    static inline LevelStats levelStats;
};

} // namespace game
