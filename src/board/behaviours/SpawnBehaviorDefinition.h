#pragma once

#include "data/LootTable.h"
#include "data/Range.h"

namespace game {

class ExcelRowData;

// What an object of a kind makes around itself from time to time.
class SpawnBehaviorDefinition {
public:
    explicit SpawnBehaviorDefinition(const ExcelRowData& row);

    RangeI SpawnCountPerPulse{1, 1};
    int SpawnCycleCharges = 0; // below 1: endless

    bool HasInfiniteSpawns() const { return SpawnCycleCharges < 1; }
    LootTable* SpawnNearby_LootTable() const { return m_spawnNearby.LootTable(); }

private:
    mutable LootTableRef m_spawnNearby;
};

} // namespace game
