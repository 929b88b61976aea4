/*
 * Fills the shared Definitions from a data table, one bundle for each row with a new ID. The old
 * definitions are cleared only once the table is found, so a missing table throws and leaves them
 * as they were.
 */
#include "data/loot/LootListDefinition.h"

#include "data/ExcelTextDataObject.h"

namespace game {

ENUM(Data_Loot_Lists, int, List_ID, Item_1, Count_1, Item_2, Count_2, Item_3, Count_3, Item_4, Count_4,
     Item_5, Count_5)

void LootListDefinition::LoadPredefinedBundles() {
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Loot_Lists>();
    if (!table) throw engine::NullReference("There is no table _Data_Loot_Lists");
    Definitions.Clear();
    for (const ExcelRowData& row : table->Rows) {
        const ExcelCellData id = row[Data_Loot_Lists::List_ID];
        if (!id.HasValue()) continue;
        if (Definitions.ContainsKey(id.String())) {
            id.Report("is there already, so this row is left out");
            continue;
        }
        LootListDefinition bundle;
        // Items and counts alternate, hence the step of 2. The first empty item ends the bundle:
        // with Item_2 empty, a filled Item_3 is not read.
        for (int item = int(Data_Loot_Lists::Item_1); item <= int(Data_Loot_Lists::Item_5); item += 2) {
            if (!row.HasValue(item)) break;
            bundle.Items.push_back({row[item].String(), row.HasValue(item + 1) ? row[item + 1].Int32() : 1});
        }
        Definitions.Add(id.String(), std::move(bundle));
    }
}

} // namespace game
