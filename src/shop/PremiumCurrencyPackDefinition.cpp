#include "shop/PremiumCurrencyPackDefinition.h"

#include "data/ExcelTextDataObject.h"

namespace game {

ENUM(Data_Catalog_Gems, int, Save_ID, Pack_ID, Tag, Type, GooglePlayID, AppleID, Amount, Subscription_Days,
     Limite_to_One_, Key___Sizzle, Icon_Prefab, Particle_on_Buy, Cost, Analytics_Name, Currency_Pack_,
     Bundle_Item_1, Bundle_Item_1_Count, Bundle_Item_2, Bundle_Item_2_Count, Bundle_Item_3,
     Bundle_Item_3_Count, Value_Sticker_Multiple)

using Column = Data_Catalog_Gems;

PremiumCurrencyPackDefinition::PremiumCurrencyPackDefinition(const ExcelRowData& row)
    : PackID(row[Column::Pack_ID].String()),
      NumberOfGems(row[Column::Amount].Int32()),
      IconPrefab(row[Column::Icon_Prefab].String()),
      Cost(row[Column::Cost].Float()),
      IsCurrencyPack(row[Column::Currency_Pack_].Bool()),
      IsSubscription(row[Column::Subscription_Days].Int32() > 0),
      IsSeasonalOffer(row[Column::Tag].String().find("Seasonal_Offer") != std::string::npos) {}

void PremiumCurrencyPackDefinition::LoadDefinitions() {
    Definitions.clear();
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Catalog_Gems>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows)
        if (row.HasValue(Column::Pack_ID)) Definitions.emplace_back(row);
}

} // namespace game
