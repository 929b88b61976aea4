#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

namespace game {

// What the player did in the level that is being played.
struct LevelStats {
    float seconds = 0; // of play, in this visit
    int movesCount = 0;
    int mergeCount = 0;
    int comboCount = 0; // merges of chain reactions
    int orderCount = 0; // to dragons
    // How often the wallet got some of it, whatever the amounts.
    int coinsEarned = 0, stonesEarned = 0, gemsEarned = 0, dustEarned = 0, lifeEarned = 0;
    // How often dragons were sent to harvest each kind, and went alone. Event levels keep it between visits.
    engine::OrderedMap<std::string, int> harvestsByOrder, harvestsAlone;
    int tilesHealed = 0, tilesHealedByLife = 0;
    int activations = 0, eggMerges = 0, lifeFlowerMerges = 0, harvests = 0, lifeFlowerHarvests = 0;

    void OnHarvest(const std::string& kind, bool byOrder) {
        ++(byOrder ? harvestsByOrder : harvestsAlone)[kind];
    }
};

class LevelUtils {
public:
    static inline LevelStats levelStats;
};

} // namespace game
