/*
 * Reads the breeds from their table into a list and a map by chain id. A load empties both first,
 * so no pointer to a breed may be kept across it.
 */
#include "beings/dragons/DragonBreed.h"

#include "data/ExcelTextDataObject.h"

namespace game {

ENUM(Data_Breeds, int, Breed_Chain_ID, Type, Rarity, Sort_Order, Short_Name_Key, Attributes)

static DragonBreed ReadBreed(const ExcelRowData& row) {
    DragonBreed breed{.id = row[Data_Breeds::Breed_Chain_ID].String(),
                      .type = row[Data_Breeds::Type].Enum<MonsterTypeID>(),
                      .rarity = row[Data_Breeds::Rarity].Enum<RarityID>(),
                      .shortNameKey = row[Data_Breeds::Short_Name_Key].String(),
                      .sortOrder = row[Data_Breeds::Sort_Order].Int32(),
                      .attributes = {}};
    // The cell is kept at hand to report a bad name against it. Such a name is skipped, and the
    // breed keeps its other attributes.
    const ExcelCellData attributes = row[Data_Breeds::Attributes];
    for (const std::string& name : attributes.StringArray())
        if (const auto attribute = engine::EnumParse<DragonMissionDragonAttribute>(name))
            breed.attributes.push_back(*attribute);
        else
            attributes.Report("names no attribute of dragons: " + name);
    return breed;
}

void GameData::LoadBreeds() {
    breeds.clear();
    ChainIdToBreed.clear();
    if (const auto* table = ExcelTextDataObject::Find<Data_Breeds>())
        for (const ExcelRowData& row : table->Rows) {
            breeds.push_back(ReadBreed(row));
            // The map holds copies, so a change in one container doesn't reach the other. Of rows
            // with the same id the list keeps both.
            ChainIdToBreed.insert_or_assign(breeds.back().id, breeds.back());
        }
}

} // namespace game
