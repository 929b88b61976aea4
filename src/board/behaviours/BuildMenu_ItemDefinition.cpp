/*
 * Turns the table of buildings into one list shared by the whole program. Init_LoadDefinitions
 * ties each accepted row to its kind of object, so the kinds must be loaded first, or rows are
 * reported and dropped. Find then looks an entry up by the building's prefab name, and All gives
 * the list in the order of the table. Both lead into the list itself, so entries taken from it
 * don't survive another load.
 */
#include "board/behaviours/BuildMenu_ItemDefinition.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/time/Timer.h"

#include <algorithm>

namespace game {

ENUM(Data_Catalog_Build, int, Save_ID, Prefab, Stars_to_Unlock, Cost, Cost_Increment, Cost_Increment_Category,
     Currency, Build_Hrs, Build_Mins, Build_Secs, Build_Site_Prefab, Show_in_Home_Menu, Show_in_Level_Menu,
     Speed_Up_Cost, ShopV2Only, Order, OrderV2)

static std::vector<BuildMenu_ItemDefinition> s_catalogue;

void BuildMenu_ItemDefinition::Init_LoadDefinitions() {
    using Column = Data_Catalog_Build;
    // Emptied before the table is looked for: if there is none, the catalogue is empty and doesn't
    // keep the old entries.
    s_catalogue.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Catalog_Build>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        const std::string& id = row[Column::Save_ID].String();
        // A row without a prefab is passed over silently. Of rows with the same Save_ID the first
        // that was accepted counts.
        if (!row.HasValue(Column::Prefab) ||
            std::ranges::find(s_catalogue, id, &BuildMenu_ItemDefinition::SaveID) != s_catalogue.end())
            continue;
        MatchObjectDefinition* building = MatchObjectDefinition::Find(row[Column::Prefab].String());
        if (!building) {
            row[Column::Prefab].Report("is no object");
            continue;
        }
        // An empty OrderV2 becomes -1, which keeps it apart from a written 0.
        s_catalogue.push_back(
            {.SaveID = id,
             .ObjectDef = building,
             .BuildSitePrefabName = row[Column::Build_Site_Prefab].String(),
             .BuildSeconds =
                 Timer::GetSeconds(row[Column::Build_Hrs].Int32(), row[Column::Build_Mins].Int32(),
                                   float(row[Column::Build_Secs].Int32())),
             .SpeedUpCost = row[Column::Speed_Up_Cost].Int32(),
             .CurrencyType = row[Column::Currency].Enum<CurrencyID>(),
             .BaseCost = row[Column::Cost].Int32(),
             .CostIncrement = row[Column::Cost_Increment].Int32(),
             .CostIncrementCategory = row[Column::Cost_Increment_Category].Enum<CategoryID>(),
             .StarsToUnlock = row[Column::Stars_to_Unlock].Int32(),
             .ShowInHomeMenu = row[Column::Show_in_Home_Menu].Bool(),
             .ShowInLevelMenu = row[Column::Show_in_Level_Menu].Bool(),
             .ShopV2Only = row[Column::ShopV2Only].Bool(),
             .order = row[Column::Order].Int32(),
             .orderV2 = row.HasValue(Column::OrderV2) ? row[Column::OrderV2].Int32() : -1});
        // This is only reported; the entry stays in the catalogue. With an increment of 0 no
        // category is needed.
        if (s_catalogue.back().CostIncrement > 0 &&
            s_catalogue.back().CostIncrementCategory == CategoryID::NONE)
            row[Column::Cost_Increment_Category].Report("is missing: it says what makes this dearer");
    }
}

// Two rows with different Save_IDs may name the same building; the one higher up in the table is
// found then.
const BuildMenu_ItemDefinition* BuildMenu_ItemDefinition::Find(const std::string& prefabName) {
    const auto found = std::ranges::find(s_catalogue, prefabName, [](const BuildMenu_ItemDefinition& item) {
        return item.ObjectDef->PrefabName;
    });
    return found == s_catalogue.end() ? nullptr : &*found;
}

const std::vector<BuildMenu_ItemDefinition>& BuildMenu_ItemDefinition::All() {
    return s_catalogue;
}

} // namespace game
