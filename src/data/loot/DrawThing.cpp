/*
 * Turns a name into the loots of the table it names, or into itself when there is no such table,
 * strikes out names without an object definition and picks one of the rest at random.
 */
#include "data/loot/DrawThing.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"

namespace game {

std::string DrawThing(const std::string& tableOrThing) {
    const auto* table = LootTable::LootTables.Find(tableOrThing);
    std::vector<std::string> things = table ? (*table)->GetAllLoots() : std::vector{tableOrThing};
    std::erase_if(things, [](const std::string& kind) { return !MatchObjectDefinition::Find(kind); });
    return Globals::RandomElement(things);
}

} // namespace game
