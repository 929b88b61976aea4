#include "board/behaviours/OnTapBehaviorDefinition.h"

#include "board/objects/Data_Object_Definitions.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Pending.h"

namespace game {

using Column = Data_Object_Definitions;

OnTapBehaviorDefinition::OnTapBehaviorDefinition(const ExcelRowData& row)
    : OnTapGemCost(row[Column::On_Tap__Gem_Cost].Int32()),
      OnTapRechargeEveryNSeconds(row[Column::On_Tap__Recharge_Every_N_Seconds].Float()),
      AutoTap_Seconds(row[Column::Auto_Tap_After_Num_Seconds].Float()),
      ShrinkOnTap(row[Column::On_Tap__Shrink].Bool()) {}

void OnTapBehaviorDefinition::ActivateTapBehavior(DrawnObject&) const {
    PENDING("tapping an object drops no loot");
}
void OnTapBehaviorDefinition::TryCollectTapPayment(DrawnObject&) const {
    PENDING("locked objects can't be opened with gems");
}

} // namespace game
