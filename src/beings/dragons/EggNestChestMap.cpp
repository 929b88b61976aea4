/*
 * Loads which chest and vault go with an egg, and looks them up by the egg's name. Only names are
 * stored; a definition is searched for at each lookup, so loading this table doesn't need the
 * definitions.
 */
#include "beings/dragons/EggNestChestMap.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"

#include <unordered_map>

namespace game {

ENUM(Data_EggNestChestMap, int, Egg, Nest, Chest, Vault)

struct EggNestChestSet {
    std::string nest, chest, vault;
};
static std::unordered_map<std::string, EggNestChestSet> s_setsByEgg;

void EggNestChestMap::Load() {
    using enum Data_EggNestChestMap;
    if (const auto* table = ExcelTextDataObject::Find<Data_EggNestChestMap>())
        for (const ExcelRowData& row : table->Rows)
            if (row.HasValue(Egg))
                s_setsByEgg[row[Egg].String()] = {row[Nest].String(), row[Chest].String(),
                                                  row[Vault].String()};
}

// The pointer to member chooses the column. An unknown egg gives null and, unlike with operator[],
// leaves no empty entry behind.
static MatchObjectDefinition* FindOfSet(const std::string& egg, std::string EggNestChestSet::* which) {
    const auto set = s_setsByEgg.find(egg);
    return set == s_setsByEgg.end() ? nullptr : MatchObjectDefinition::Find(set->second.*which);
}
MatchObjectDefinition* EggNestChestMap::TryGetChestDefinition(const std::string& egg) {
    return FindOfSet(egg, &EggNestChestSet::chest);
}
MatchObjectDefinition* EggNestChestMap::TryGetVaultDefinition(const std::string& egg) {
    return FindOfSet(egg, &EggNestChestSet::vault);
}

} // namespace game
