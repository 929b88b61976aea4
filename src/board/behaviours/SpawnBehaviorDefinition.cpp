#include "board/behaviours/SpawnBehaviorDefinition.h"

#include "board/objects/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"

namespace game {

using Column = Data_Object_Definitions;

SpawnBehaviorDefinition::SpawnBehaviorDefinition(const ExcelRowData& row)
    : SpawnCountPerPulse(row[Column::Loot_Spawn_Count_Range].RangeI().value_or(RangeI{1, 1})),
      SpawnCycleCharges(row[Column::Loot_Spawn_Cycle_Charges].Int32()),
      m_spawnNearby(row[Column::Loot_Spawn_Nearby].String()) {}

} // namespace game
