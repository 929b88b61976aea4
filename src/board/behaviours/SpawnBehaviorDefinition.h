#pragma once

#include "data/Range.h"
#include "data/loot/LootTable.h"

#include <string>

namespace game {

class ExcelRowData;

// What an object of a kind makes around itself from time to time.
class SpawnBehaviorDefinition {
public:
    explicit SpawnBehaviorDefinition(const ExcelRowData& row);

    RangeI SpawnCountPerPulse{1, 1};
    RangeF SpawnPulseSecondsRange;   // between two times
    int SpawnRadius = 0;             // cells around it; negative: up to the board's edge
    int SpawnCycleCharges = -1;      // how many times; negative: for ever
    bool SuppressSpawnSwoop = false; // what it makes appears in its cell instead of flying there
    bool ShowProgressBar = false;
    std::string SFX_SpawnItem;

    bool HasInfiniteSpawns() const { return SpawnCycleCharges < 0; }
    LootTable* SpawnNearby_LootTable() const { return m_spawnNearby.LootTable(); }

private:
    mutable LootTableRef m_spawnNearby;
};

} // namespace game
