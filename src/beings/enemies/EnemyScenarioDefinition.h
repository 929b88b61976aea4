#pragma once

#include "data/Range.h"

#include <optional>
#include <string>

namespace game {

// How the zomblins of a level come, a row of a table. Levels name it. Shares are those of the level's time
// for a good player.
struct EnemyScenarioDefinition {
    static void LoadEnemyScenarioDefs();
    static const EnemyScenarioDefinition* Find(const std::string& id); // null for no id

    std::string ID;
    int TotalEnemiesAllowed = 0;    // without those of waves
    float MaxConcurrentEnemies = 0; // while more are there, only one comes at a time
    RangeI EnemyLevelsRange;
    RangeF SpawnTimerRange; // the shares between which they come
    RangeI SpawnAtOnceRange;

    // They come again and again, each larger than the last.
    struct Waves {
        RangeF BetweenTimeRange; // shares
        RangeF DurationRange;    // seconds
        RangeI NumEnemiesRange;  // of the first
        float Growth = 0;        // by so many times the first
    };
    std::optional<Waves> Onslaughts;
};

} // namespace game
