/*
 * Reads from one row how an object spawns things around itself: how many, how often, how far and
 * with what effects.
 */
#include "board/behaviours/SpawnBehaviorDefinition.h"

#include "board/objects/kinds/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"

namespace game {

using Column = Data_Object_Definitions;

// A count that can't be read as a range becomes exactly one item for each pulse.
SpawnBehaviorDefinition::SpawnBehaviorDefinition(const ExcelRowData& row)
    : SpawnCountPerPulse(row[Column::Loot_Spawn_Count_Range].RangeI().value_or(RangeI{1, 1})),
      SpawnPulseSecondsRange(row[Column::Loot_Spawn_Pulse_Time_Range].RangeF().value_or(RangeF())),
      SpawnRadius(row[Column::Loot_Spawn_Radius].Int32()),
      SuppressSpawnSwoop(row[Column::Loot_Spawn_Suppress_Swoop].Bool()),
      ShowProgressBar(row[Column::Loot_Spawn_Show_Progress_Bar].Bool()),
      SFX_SpawnItem(row[Column::Loot_Spawn_SFX].String()),
      m_spawnNearby(row[Column::Loot_Spawn_Nearby].String()) {
    // A row without a value keeps the -1 of the header, which HasInfiniteSpawns takes as endless.
    // A written 0 is finite, so the two must not be mixed up.
    if (row.HasValue(Column::Loot_Spawn_Cycle_Charges))
        SpawnCycleCharges = row[Column::Loot_Spawn_Cycle_Charges].Int32();
}

} // namespace game
